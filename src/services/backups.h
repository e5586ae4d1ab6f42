#pragma once
#include <cstdint>
#include <filesystem>
#include <map>

namespace Viza {

class Database;

/// Copies of a database, one a day, in the folder `backups` beside it. The last few are kept.
///
/// They are numbered: the highest is the newest, whatever the clock has shown.
class Backups {
 public:
  /// An empty path: there is nothing to copy.
  explicit Backups(const std::filesystem::path& database);

  /// Makes today's copy if it is missing. While the disk is full it tries again each hour.
  void KeepUp(Database& database, std::int64_t unixSeconds);
  /// Empty when there is none.
  std::filesystem::path Newest() const;

 private:
  std::map<int, std::filesystem::path> Find() const;
  void Copy(Database& database, const std::filesystem::path& to) const;

  std::filesystem::path m_database, m_folder;
  std::int64_t m_hour = -1;  // of the last look
};

}  // namespace Viza
