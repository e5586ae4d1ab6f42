#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <future>
#include <map>
#include <string>

namespace Viza {

class Database;

/// Copies of a database, in the folder `backups` beside it: the last one of each day, for the last few days
/// on which the database has changed.
///
/// The copies are numbered. The highest number is the newest copy, even if the clock has been wrong.
/// Unfinished copies are in a subfolder.
class Backups {
 public:
  /// `database` is the path of the file. An empty path means a database in memory, which isn't copied.
  explicit Backups(const std::filesystem::path& database);
  /// Aborts a copy that isn't finished. Destroy this before the database.
  ~Backups();

  /// Call it regularly. Every ten minutes, copies the database in another thread if it has changed. The first
  /// call only notes the state of the database.
  void BackUpIfDue(Database& database, std::int64_t unixSeconds);
  /// Copies the database before it is closed, if it has changed since the last copy. Returns when that is
  /// done.
  void BackUpNow(Database& database);
  bool IsCopying() const { return m_copyTask.valid(); }
  /// The path of the newest copy; empty if there is none.
  std::filesystem::path FindNewest() const;

 private:
  std::map<int, std::filesystem::path> FindAll() const;
  void StartCopying(Database& database);
  /// Waits for the copy in the other thread, and logs an error if it has failed.
  void WaitForCopy(Database& database);
  void Copy(const Database& database, const std::string& day) const;

  std::filesystem::path m_databasePath, m_folder;
  /// The time of the last call of BackUpIfDue, in Unix seconds; 0 before the first.
  std::int64_t m_lastCheckAt = 0;
  /// `Database::CountChangedRows` at the time of the last successful copy.
  std::int64_t m_changedRowsAtLastCopy = 0;
  std::int64_t m_changedRowsAtCurrentCopy = 0;  // … of the copy that is being made
  std::atomic<bool> m_isCancelled = false;
  std::future<void> m_copyTask;
};

}  // namespace Viza
