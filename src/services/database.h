#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

struct sqlite3;
struct sqlite3_stmt;

namespace Viza {

/// The result rows of a query. The destructor resets the statement.
class Rows {
 public:
  explicit Rows(sqlite3_stmt* statement) : m_statement(statement) {}
  Rows(Rows&& other) noexcept : m_statement(std::exchange(other.m_statement, nullptr)) {}
  ~Rows();

  /// Steps to the next row; false after the last.
  bool Next();
  std::int64_t Int(int column) const;
  std::string Text(int column) const;

  void Bind(int index, std::int64_t value);
  void Bind(int index, std::string_view value);

 private:
  sqlite3_stmt* m_statement;
};

/// How much a power cut may undo.
enum class Durability { LosesLastMoments, LosesNothing };

struct DatabaseInUse : std::runtime_error {
  using runtime_error::runtime_error;
};

struct DiskFull : std::runtime_error {
  using runtime_error::runtime_error;
};

/// An SQLite database. No other program can use its file at the same time. Errors throw std::runtime_error.
class Database {
 public:
  /// Opens or creates the file. An empty path keeps everything in memory. A damaged file is renamed. If the
  /// file is missing or damaged but has backups, this throws an error that names the newest backup.
  Database(const std::filesystem::path& file, Durability durability);
  ~Database();
  Database(const Database&) = delete;

  /// Prepares a query with values for its placeholders. `Rows::Next` runs it. The statement for each SQL text
  /// is reused, so read the rows before you use the same text again.
  template <class... Values>
  Rows Query(std::string_view sql, const Values&... values) {
    Rows rows(Prepare(sql));
    int index = 0;
    (rows.Bind(++index, values), ...);
    return rows;
  }
  /// Runs a statement without result rows.
  template <class... Values>
  void Run(std::string_view sql, const Values&... values) {
    Query(sql, values...).Next();
  }
  void RunScript(const char* sql);
  /// Runs a script that creates tables and indexes with IF NOT EXISTS. A table from an earlier version gets
  /// the columns that the script has added at the end; those with NOT NULL need a DEFAULT. Throws with the
  /// table's name if its columns differ in another way.
  void EnsureTables(const char* script);
  /// Deletes up to 10 of the oldest rows from before a time. Call it whenever you add a row: deleting all old
  /// rows at once would make all players wait. A table WITHOUT ROWID needs the columns of its primary key.
  void DeleteSomeOldRows(const std::string& table, const std::string& timeColumn, std::int64_t before,
                         const std::string& key = "rowid");
  std::int64_t GetLastInsertedId() const;
  /// The number of rows changed since the database was opened.
  std::int64_t CountChangedRows() const;
  /// Whether a transaction is open. SQLite may have rolled it back by itself, as it does when the disk is
  /// full or fails.
  bool IsInTransaction() const;

  /// Allows another thread to copy the file. Call it between transactions. Until `ResumeCheckpoints`, changes
  /// are written only to the write-ahead log.
  void PauseCheckpoints();
  void ResumeCheckpoints();
  /// Copies the file, checks the copy and flushes it to the disk. Another thread may call this between
  /// `PauseCheckpoints` and `ResumeCheckpoints`. Throws if `isCancelled` becomes true while the file is being
  /// copied.
  void CopyInto(const std::filesystem::path& to, const std::atomic<bool>& isCancelled) const;

 private:
  friend class DurabilityScope;
  Database() = default;
  void Open(const std::filesystem::path& file, Durability durability);
  void Close();
  void SetDurability(Durability durability);
  sqlite3_stmt* Prepare(std::string_view sql);

  sqlite3* m_database = nullptr;
  Durability m_durability = Durability::LosesLastMoments;
  int m_file = -1;  // For copies. Closing it releases this program's locks on the file, so it is closed last.
  // The keys point to the statements' own texts.
  std::unordered_map<std::string_view, sqlite3_stmt*> m_statements;
};

/// Sets the durability of the transactions that are committed during its lifetime. With `LosesNothing`, each
/// commit waits until the disk has stored the changes, and also all earlier ones. Create and destroy it
/// between transactions.
class DurabilityScope {
 public:
  DurabilityScope(Database& database, Durability durability);
  ~DurabilityScope();
  DurabilityScope(const DurabilityScope&) = delete;

 private:
  Database& m_database;
  const Durability m_previous;
};

/// The destructor rolls back all changes since the creation, unless `Commit` was called.
class Savepoint {
 public:
  explicit Savepoint(Database& database) : m_database(database) { m_database.Run("SAVEPOINT step"); }
  ~Savepoint();
  void Commit();

 private:
  Database& m_database;
  bool m_isOpen = true;
};

}  // namespace Viza
