#include "services/backups.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <stdexcept>

#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "engine/log.h"
#include "services/database.h"

namespace Viza {

static constexpr std::size_t kKept = 5;

Backups::Backups(const std::filesystem::path& database)
    : m_database(database), m_folder(database.empty() ? database : database.parent_path() / "backups") {}

/// By their numbers.
std::map<int, std::filesystem::path> Backups::Find() const {
  std::map<int, std::filesystem::path> copies;
  const std::string pattern = m_database.stem().string() + "-%d-";
  std::error_code missing;
  for (const auto& entry : std::filesystem::directory_iterator(m_folder, missing))
    if (int number = 0; std::sscanf(entry.path().filename().c_str(), pattern.c_str(), &number) == 1)
      copies[number] = entry.path();
  return copies;
}

std::filesystem::path Backups::Newest() const {
  const auto copies = Find();
  return copies.empty() ? std::filesystem::path() : copies.rbegin()->second;
}

void Backups::KeepUp(Database& database, std::int64_t unixSeconds) {
  const std::int64_t hour = unixSeconds / 3'600;
  if (m_folder.empty() || std::exchange(m_hour, hour) == hour) return;
  Guard("the copy of the accounts", [&] {
    auto copies = Find();
    const int last = copies.empty() ? 0 : copies.rbegin()->first;
    const std::chrono::sys_seconds now{std::chrono::seconds(unixSeconds)};
    const std::string today = ToIso8601({now}).substr(0, 10);
    if (last > 0 && copies[last].stem().string().ends_with(today)) return;
    Copy(database, m_folder / Format("{0}-{1:0000}-{2}.db", m_database.stem().string(), last + 1, today));
    for (; copies.size() >= kKept; copies.erase(copies.begin()))
      std::filesystem::remove(copies.begin()->second);
  });
}

/// Under its name it is whole, also after a power cut.
void Backups::Copy(Database& database, const std::filesystem::path& to) const {
  using namespace std::filesystem;
  const struct Unfinished {
    ~Unfinished() { Remove(); }
    void Remove() const {
      std::error_code ignored;
      remove_all(folder, ignored);
    }
    path folder;
  } unfinished{m_folder / "unfinished"};
  unfinished.Remove();  // a program was killed
  create_directories(unfinished.folder);
  permissions(m_folder, perms::owner_all);  // they hold secrets
  // The last room on the disk is for the games that are played.
  if (space(m_folder).available < 2 * database.Size()) throw std::runtime_error("the disk is nearly full");
  const path copy = unfinished.folder / to.filename();
  database.CopyInto(copy);
  const int file = ::open(copy.c_str(), O_RDONLY | O_CLOEXEC);
  const bool isSafe = file >= 0 && ::fsync(file) == 0;
  if (file >= 0) ::close(file);
  if (!isSafe) throw std::runtime_error("it can't be written");
  rename(copy, to);
}

}  // namespace Viza
