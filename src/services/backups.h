#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <future>
#include <map>
#include <string>

namespace Viza {

class Database;

/// Daily copies of a database, in the folder `backups` beside it. The last few are kept.
///
/// The copies are numbered. The highest number is the newest copy, even if the clock has been wrong.
/// Unfinished copies are in a subfolder.
class Backups {
 public:
  /// `database` is the path of the file. An empty path means a database in memory, which isn't copied.
  explicit Backups(const std::filesystem::path& database);
  /// Aborts a copy that isn't finished. Destroy this before the database.
  ~Backups();

  /// Copies the database in another thread if today's copy is missing. If that fails, for example because the
  /// disk is full, tries again each hour.
  void KeepUp(Database& database, std::int64_t unixSeconds);
  bool IsCopying() const { return m_copying.valid(); }
  /// The path of the newest copy; empty if there is none.
  std::filesystem::path Newest() const;

 private:
  std::map<int, std::filesystem::path> Find() const;
  void Copy(const Database& database, const std::string& day) const;

  std::filesystem::path m_database, m_folder;
  std::int64_t m_hour = -1;  // when KeepUp last looked for today's copy, in hours since 1970
  std::atomic<bool> m_isOver = false;
  std::future<void> m_copying;
};

}  // namespace Viza
