#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <future>
#include <map>
#include <string>

namespace Viza {

class Database;

/// Copies of a database, one a day, in the folder `backups` beside it. The last few are kept.
///
/// They are numbered: the highest is the newest, whatever the clock has shown. Under its name each is whole.
class Backups {
 public:
  /// An empty path: there is nothing to copy.
  explicit Backups(const std::filesystem::path& database);
  /// A copy that isn't finished is given up. Comes before the database's own end.
  ~Backups();

  /// Lets another thread make today's copy if it is missing. While the disk is full it tries again each hour.
  void KeepUp(Database& database, std::int64_t unixSeconds);
  bool IsCopying() const { return m_copying.valid(); }
  /// Empty when there is none.
  std::filesystem::path Newest() const;

 private:
  std::map<int, std::filesystem::path> Find() const;
  void Copy(const Database& database, const std::string& day) const;

  std::filesystem::path m_database, m_folder;
  std::int64_t m_hour = -1;  // of the last look
  std::atomic<bool> m_isOver = false;
  std::future<void> m_copying;
};

}  // namespace Viza
