#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

struct sqlite3;
struct sqlite3_stmt;

namespace Viza {

/// The rows of a query that is being read. Ends the query when it goes.
class Rows {
 public:
  explicit Rows(sqlite3_stmt* statement) : m_statement(statement) {}
  Rows(Rows&& other) noexcept : m_statement(std::exchange(other.m_statement, nullptr)) {}
  ~Rows();

  /// Steps to the next row; false after the last.
  bool Next();
  std::int64_t Int(int column) const;
  std::string Text(int column) const;

  void Bind(int place, std::int64_t value);
  void Bind(int place, std::string_view value);

 private:
  sqlite3_stmt* m_statement;
};

/// What a power cut may take: the last moments, or nothing.
enum class Durability { LosesLastMoments, LosesNothing };

/// Another program has opened the same file.
struct DatabaseInUse : std::runtime_error {
  using runtime_error::runtime_error;
};

/// An SQLite file that only this program uses. Everything that fails throws std::runtime_error.
class Database {
 public:
  /// An empty path keeps everything in memory. A damaged file is set aside under another name. A new one
  /// begins only where there are no copies of an old one: else they are named in what is thrown.
  Database(const std::filesystem::path& file, Durability durability);
  ~Database();
  Database(const Database&) = delete;

  /// Prepares each text once. Read the rows before the same text is used again.
  template <class... Values>
  Rows Query(std::string_view sql, const Values&... values) {
    Rows rows(Prepare(sql));
    int place = 0;
    (rows.Bind(++place, values), ...);
    return rows;
  }
  /// A query without rows.
  template <class... Values>
  void Run(std::string_view sql, const Values&... values) {
    Query(sql, values...).Next();
  }
  void RunScript(const char* sql);
  /// Runs a script of CREATE TABLE IF NOT EXISTS. A table that an earlier version has made gets the columns
  /// that the script has added at its end; each needs a DEFAULT. Another difference throws, with the table's
  /// name.
  void MakeTables(const char* script);
  /// Deletes the oldest rows of a table, but only a few: to take away all that is too old at once would keep
  /// everybody waiting. Whoever adds a row calls it.
  void ClearSome(const std::string& table, const std::string& timeColumn, std::int64_t before);
  std::int64_t LastId() const;
  /// How many rows have been changed since it was opened.
  std::int64_t Changes() const;
  /// A full or failing disk ends a transaction by itself, and takes back what it had done.
  bool IsInTransaction() const;

  /// Between transactions: lets another thread copy the file. Until it is released nobody writes to it, and
  /// what changes goes into the log beside it.
  void Hold();
  void Release();
  /// For that thread. The new file has been checked, and outlives a power cut. `isUnwanted` ends it early.
  void CopyInto(const std::filesystem::path& to, const std::atomic<bool>& isUnwanted) const;

 private:
  Database() = default;
  void Open(const std::filesystem::path& file, Durability durability);
  void Close();
  sqlite3_stmt* Prepare(std::string_view sql);

  sqlite3* m_database = nullptr;
  int m_file = -1;  // for copies; to close it gives up the program's locks on the file, so that comes last
  std::unordered_map<std::string_view, sqlite3_stmt*> m_statements;  // the texts are the statements' own
};

/// Takes back everything done since it was made, unless told to keep it.
class Savepoint {
 public:
  explicit Savepoint(Database& database) : m_database(database) { m_database.Run("SAVEPOINT step"); }
  ~Savepoint();
  void Keep();

 private:
  Database& m_database;
  bool m_isOpen = true;
};

}  // namespace Viza
