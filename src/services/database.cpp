#include "services/database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <vector>

#include "engine/log.h"
#include "services/backups.h"

namespace Viza {

static constexpr int kFormatVersion = 1;        // increase it when older programs can no longer use the file
static constexpr int kCheckpointPages = 1'000;  // the write-ahead log's size when it is moved into the file

struct DamagedDatabase : std::runtime_error {
  using runtime_error::runtime_error;
};

[[noreturn]] static void ThrowDatabaseError(sqlite3* database) {
  const int reason = sqlite3_errcode(database) & 255;
  if (reason == SQLITE_CORRUPT || reason == SQLITE_NOTADB) throw DamagedDatabase(sqlite3_errmsg(database));
  if (reason == SQLITE_FULL)
    throw DiskFull(std::string("The disk is full: cannot write to ") + sqlite3_db_filename(database, "main"));
  throw std::runtime_error(sqlite3_errmsg(database));
}

static void ThrowIfError(int result) {
  if (result != SQLITE_OK) throw std::runtime_error(sqlite3_errstr(result));
}

Rows::~Rows() {
  if (!m_statement) return;
  sqlite3_reset(m_statement);  // an unfinished read would keep its transaction open
  sqlite3_clear_bindings(m_statement);
}

bool Rows::Next() {
  const int result = sqlite3_step(m_statement);
  if (result != SQLITE_ROW && result != SQLITE_DONE) ThrowDatabaseError(sqlite3_db_handle(m_statement));
  return result == SQLITE_ROW;
}

std::int64_t Rows::Int(int column) const { return sqlite3_column_int64(m_statement, column); }
std::string Rows::Text(int column) const {
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(m_statement, column));
  return text ? std::string(text, static_cast<std::size_t>(sqlite3_column_bytes(m_statement, column))) : "";
}

void Rows::Bind(int index, std::int64_t value) {
  ThrowIfError(sqlite3_bind_int64(m_statement, index, value));
}
void Rows::Bind(int index, std::string_view value) {
  const char* text = value.data() ? value.data() : "";
  ThrowIfError(sqlite3_bind_text(m_statement, index, text, static_cast<int>(value.size()), SQLITE_TRANSIENT));
}

/// Renames the database's files instead of deleting them, as their data may be recoverable.
static void RenameDamagedFile(const std::filesystem::path& file) {
  std::filesystem::path aside;
  for (int number = 1; aside.empty() || std::filesystem::exists(aside); ++number)
    aside = file.string() + ".damaged-" + std::to_string(number);
  for (const char* part : {"", "-wal", "-shm"})
    if (std::filesystem::exists(file.string() + part))
      std::filesystem::rename(file.string() + part, aside.string() + part);
  LogError("The database " + file.string() + " is damaged. It was renamed to " + aside.string());
}

/// Throws if there is a backup but no database, so that players' accounts don't vanish unnoticed. An empty
/// file counts as missing, because a failed copy on a full disk leaves one. Renames the files that remain.
static void ThrowIfRestoreNeeded(const std::filesystem::path& file) {
  const std::filesystem::path copy = Backups(file).FindNewest();
  const bool fileExists = std::filesystem::exists(file);
  if (copy.empty() || (fileExists && !std::filesystem::is_empty(file))) return;
  // If the user restores a backup, the old write-ahead log would damage it.
  if (fileExists || std::filesystem::exists(file.string() + "-wal")) RenameDamagedFile(file);
  throw std::runtime_error(file.string() + " is missing. To restore the newest backup, copy " +
                           copy.string() + " to this path. To start from scratch, delete the folder " +
                           copy.parent_path().string() + ".");
}

Database::Database(const std::filesystem::path& file, Durability durability) {
  if (const std::filesystem::path folder = file.parent_path(); !folder.empty()) {
    std::error_code refusal;
    std::filesystem::create_directories(folder, refusal);
    for (const auto& path : {folder, file})
      if (refusal || (std::filesystem::exists(path) && ::access(path.c_str(), W_OK)))
        throw std::runtime_error("Cannot write to " + path.string());
  }
  ThrowIfRestoreNeeded(file);
  try {
    Open(file, durability);
  } catch (const DamagedDatabase&) {
    Close();
    RenameDamagedFile(file);
    ThrowIfRestoreNeeded(file);
    Open(file, durability);
  } catch (const std::runtime_error& error) {
    const int reason = sqlite3_errcode(m_database);
    Close();
    if (reason == SQLITE_FULL) throw;
    if (reason == SQLITE_BUSY) throw DatabaseInUse(file.string() + " is in use by another program");
    throw std::runtime_error(file.string() + ": " + error.what());
  }
}

void Database::Open(const std::filesystem::path& file, Durability durability) {
  ThrowIfError(sqlite3_open_v2(file.empty() ? ":memory:" : file.c_str(), &m_database,
                               SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr));
  using std::filesystem::perms;
  std::error_code ignored;
  std::filesystem::permissions(file, perms::owner_read | perms::owner_write, ignored);  // it contains secrets
  RunScript("PRAGMA locking_mode=EXCLUSIVE");
  RunScript("PRAGMA journal_mode=WAL");
  SetDurability(durability);
  RunScript("PRAGMA foreign_keys=ON");
  RunScript("PRAGMA temp_store=MEMORY");
  // Moves the write-ahead log into the database file. If a part of the log were damaged, everything after it
  // would be lost too.
  RunScript("PRAGMA wal_checkpoint(TRUNCATE)");
  Rows check = Query("PRAGMA quick_check(1)");
  if (!check.Next() || check.Text(0) != "ok") throw DamagedDatabase("damaged");
  Rows format = Query("PRAGMA user_version");
  if (format.Next() && format.Int(0) > kFormatVersion)
    throw std::runtime_error(
        "it was written by a newer version of Tower Quorin. Use that version or a later one");
  RunScript(("PRAGMA user_version=" + std::to_string(kFormatVersion)).c_str());
  if (!file.empty()) m_file = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
}

Database::~Database() { Close(); }

void Database::Close() {
  for (const auto& [sql, statement] : std::exchange(m_statements, {})) sqlite3_finalize(statement);
  sqlite3_close(std::exchange(m_database, nullptr));
  if (m_file >= 0) ::close(std::exchange(m_file, -1));
}

void Database::SetDurability(Durability durability) {
  RunScript(durability == Durability::LosesNothing ? "PRAGMA synchronous=FULL" : "PRAGMA synchronous=NORMAL");
  m_durability = durability;
}

DurabilityScope::DurabilityScope(Database& database, Durability durability)
    : m_database(database), m_previous(database.m_durability) {
  if (durability != m_previous) m_database.SetDurability(durability);
}

DurabilityScope::~DurabilityScope() {
  if (m_database.m_durability == m_previous) return;
  CatchAndLog("Cannot change the durability of the database",
              [this] { m_database.SetDurability(m_previous); });
}

sqlite3_stmt* Database::Prepare(std::string_view sql) {
  if (const auto known = m_statements.find(sql); known != m_statements.end()) return known->second;
  sqlite3_stmt* statement = nullptr;
  const int result = sqlite3_prepare_v3(m_database, sql.data(), static_cast<int>(sql.size()),
                                        SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
  if (result != SQLITE_OK) ThrowDatabaseError(m_database);
  m_statements.emplace(sqlite3_sql(statement), statement);
  return statement;
}

void Database::RunScript(const char* sql) {
  if (sqlite3_exec(m_database, sql, nullptr, nullptr, nullptr) != SQLITE_OK) ThrowDatabaseError(m_database);
}

namespace {

struct Column {
  std::string name, definition;
  bool operator==(const Column&) const = default;
};

/// Returns the columns of a table in their order, on which INSERT INTO … VALUES relies.
std::vector<Column> ColumnsOf(Database& database, const std::string& table) {
  std::vector<Column> columns;
  Rows rows = database.Query(
      "SELECT name, type || iif(\"notnull\", ' NOT NULL', '') || ifnull(' DEFAULT ' || dflt_value, '') || "
      "iif(pk, ' PRIMARY KEY', '') || iif(hidden, ' AS', '') FROM pragma_table_xinfo(?) ORDER BY cid",
      table);
  while (rows.Next()) columns.push_back({rows.Text(0), rows.Text(1)});
  return columns;
}

}  // namespace

void Database::EnsureTables(const char* script) {
  RunScript(script);
  Database reference;  // a temporary database with the tables as the script defines them
  ThrowIfError(sqlite3_open(":memory:", &reference.m_database));
  reference.RunScript(script);
  for (Rows tables = reference.Query("SELECT name FROM sqlite_schema WHERE type='table'"); tables.Next();) {
    const std::string table = tables.Text(0);
    const std::vector<Column> wanted = ColumnsOf(reference, table);
    try {
      for (std::size_t i = ColumnsOf(*this, table).size(); i < wanted.size(); ++i)
        RunScript(
            ("ALTER TABLE " + table + " ADD COLUMN " + wanted[i].name + " " + wanted[i].definition).c_str());
      if (ColumnsOf(*this, table) != wanted) throw std::runtime_error("existing columns have changed");
    } catch (const std::runtime_error& error) {
      throw std::runtime_error("Cannot upgrade the table " + table +
                               " from an earlier version: " + error.what());
    }
  }
}

void Database::DeleteSomeOldRows(const std::string& table, const std::string& timeColumn, std::int64_t before,
                                 const std::string& key) {
  Run("DELETE FROM " + table + " WHERE (" + key + ") IN (SELECT " + key + " FROM " + table + " WHERE " +
          timeColumn + "<? ORDER BY " + timeColumn + " LIMIT 10)",
      before);
}

std::int64_t Database::GetLastInsertedId() const { return sqlite3_last_insert_rowid(m_database); }
std::int64_t Database::CountChangedRows() const { return sqlite3_total_changes64(m_database); }

bool Database::IsInTransaction() const { return sqlite3_get_autocommit(m_database) == 0; }

// ---- Copies and savepoints

void Database::PauseCheckpoints() {
  Rows written = Query("PRAGMA wal_checkpoint(TRUNCATE)");
  if (!written.Next() || written.Int(0) != 0)
    throw std::runtime_error("another query is still reading the database");
  sqlite3_wal_autocheckpoint(m_database, 0);
}
void Database::ResumeCheckpoints() { sqlite3_wal_autocheckpoint(m_database, kCheckpointPages); }

/// Copies a file. Returns false if that fails or `isCancelled` is set. Flushes each megabyte to the disk,
/// because a large write at once would delay the games that are being played.
static bool CopyBytes(int from, const std::filesystem::path& to, const std::atomic<bool>& isCancelled) {
  std::vector<char> bytes(1 << 20);
  const int file = ::open(to.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
  bool hasSucceeded = file >= 0;
  ssize_t size = 1;
  for (off_t offset = 0; hasSucceeded && size > 0; offset += size) {
    size = ::pread(from, bytes.data(), bytes.size(), offset);
    hasSucceeded = !isCancelled && size >= 0 &&
                   ::write(file, bytes.data(), static_cast<std::size_t>(size)) == size &&
                   ::fdatasync(file) == 0;
  }
  ::close(file);
  return hasSucceeded;
}

void Database::CopyInto(const std::filesystem::path& to, const std::atomic<bool>& isCancelled) const {
  if (!CopyBytes(m_file, to, isCancelled))
    throw std::runtime_error("cannot copy the database to " + to.string());
  Database().Open(to, Durability::LosesNothing);  // checks the copy: throws if it is damaged
}

Savepoint::~Savepoint() {
  if (!m_isOpen || !m_database.IsInTransaction()) return;
  try {
    m_database.Run("ROLLBACK TO step");
    m_database.Run("RELEASE step");
  } catch (...) {
    LogException("Cannot roll back a change in the database");
  }
}

void Savepoint::Commit() {
  m_isOpen = false;
  m_database.Run("RELEASE step");
}

}  // namespace Viza
