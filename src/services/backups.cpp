#include "services/backups.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "engine/log.h"
#include "services/database.h"

namespace Viza {

static constexpr std::size_t kMaxBackups = 5;
static constexpr const char* kBackupError = "Cannot back up the accounts";

Backups::Backups(const std::filesystem::path& database)
    : m_databasePath(database), m_folder(database.empty() ? database : database.parent_path() / "backups") {}

Backups::~Backups() {
  m_isCancelled = true;
  if (m_copyTask.valid()) m_copyTask.wait();
}

/// Returns the copies by their numbers.
std::map<int, std::filesystem::path> Backups::FindAll() const {
  std::map<int, std::filesystem::path> copies;
  const std::string pattern = m_databasePath.stem().string() + "-%d-";
  std::error_code missing;
  for (const auto& entry : std::filesystem::directory_iterator(m_folder, missing))
    // Skips SQLite's temporary files beside copies that another program has open.
    if (int number = 0; entry.path().extension() == ".db" &&
                        std::sscanf(entry.path().filename().c_str(), pattern.c_str(), &number) == 1)
      copies[number] = entry.path();
  return copies;
}

std::filesystem::path Backups::FindNewest() const {
  const auto copies = FindAll();
  return copies.empty() ? std::filesystem::path() : copies.rbegin()->second;
}

void Backups::BackUpIfDue(Database& database, std::int64_t unixSeconds) {
  constexpr std::int64_t kBackupIntervalSeconds = 600;
  if (m_folder.empty()) return;
  if (m_copyTask.valid() && m_copyTask.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
    WaitForCopy(database);
  const std::int64_t last = std::exchange(m_lastCheckAt, unixSeconds);
  if (last == 0) m_changedRowsAtLastCopy = database.CountChangedRows();
  if (last != 0 && last / kBackupIntervalSeconds != unixSeconds / kBackupIntervalSeconds)
    StartCopying(database);
}

void Backups::BackUpNow(Database& database) {
  if (m_lastCheckAt == 0) return;
  if (m_copyTask.valid()) WaitForCopy(database);
  StartCopying(database);
  if (m_copyTask.valid()) WaitForCopy(database);
}

/// Starts to copy the database in another thread, unless it hasn't changed or is already being copied.
void Backups::StartCopying(Database& database) {
  if (m_copyTask.valid() || database.CountChangedRows() == m_changedRowsAtLastCopy) return;
  CatchAndLog(kBackupError, [&] {
    const std::string day =
        ToIso8601({std::chrono::sys_seconds{std::chrono::seconds(m_lastCheckAt)}}).substr(0, 10);
    m_changedRowsAtCurrentCopy = database.CountChangedRows();
    database.PauseCheckpoints();
    m_copyTask = std::async(std::launch::async, [this, &database, day] { Copy(database, day); });
  });
}

void Backups::WaitForCopy(Database& database) {
  CatchAndLog(kBackupError, [this] {
    m_copyTask.get();
    m_changedRowsAtLastCopy = m_changedRowsAtCurrentCopy;
  });
  database.ResumeCheckpoints();
}

void Backups::Copy(const Database& database, const std::string& day) const {
  using namespace std::filesystem;
  // Requires free space for two copies, so that the database can still grow after the backup.
  if (space(m_databasePath).available < 2 * file_size(m_databasePath))
    throw std::runtime_error("the disk is nearly full");
  const struct UnfinishedFolder {
    ~UnfinishedFolder() { Remove(); }
    void Remove() const {
      std::error_code ignored;
      remove_all(folder, ignored);
    }
    path folder;
  } unfinished{m_folder / "unfinished"};
  unfinished.Remove();  // left behind if the program was killed
  create_directories(unfinished.folder);
  permissions(m_folder, perms::owner_all);  // the copies contain secrets
  auto copies = FindAll();
  // Checks all copies, not only the newest, because the machine's clock may begin at the same date after each
  // start.
  const auto isFromSameDay = [&](const auto& copy) { return copy.second.stem().string().ends_with(day); };
  int number = copies.empty() ? 1 : copies.rbegin()->first;
  if (!copies.empty() && !isFromSameDay(*copies.rbegin())) ++number;
  const path name = Format("{0}-{1:0000}-{2}.db", m_databasePath.stem().string(), number, day);
  database.CopyInto(unfinished.folder / name, m_isCancelled);
  rename(unfinished.folder / name, m_folder / name);  // replaces today's previous copy
  copies.erase(number);
  std::erase_if(copies, [&](const auto& copy) { return isFromSameDay(copy) && remove(copy.second); });
  for (; copies.size() >= kMaxBackups; copies.erase(copies.begin())) remove(copies.begin()->second);
}

}  // namespace Viza
