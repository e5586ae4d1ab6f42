#include "services/data_folder.h"

#include <string>

#include "engine/device/whole_file.h"
#include "engine/format.h"

namespace Viza {

static constexpr char kLastUseFile[] = "last-used-by", kUsedByGame[] = "game\n", kUsedByServer[] = "server\n";

static std::string DescribeConflict(const std::string& folder, bool isGameRunning, DataUse wanted) {
  if (isGameRunning)
    return Format("Tower Quorin is running with the data in {0}. Close the game first.", folder);
  if (wanted == DataUse::Server)
    return Format(
        "A server is already running with the data in {0}.\nStop it first, or choose another folder with "
        "--data.",
        folder);
  const std::string text = Format("A Tower Quorin server is running with the data in {0}.\n", folder);
  if (wanted == DataUse::Game)
    return text + "Stop it first, or start the game with --services to play on it.";
  return text + "If it is just starting or stopping, try again. If not, stop it first.";
}

Database OpenAccountDatabase(const std::filesystem::path& folder, DataUse use) {
  if (folder.empty()) return Database({}, Durability::LosesLastMoments);
  try {
    return Database(folder / "accounts.db", Durability::LosesLastMoments);
  } catch (const DatabaseInUse&) {
    const auto note = ReadWholeFile(folder / kLastUseFile);  // missing in folders from before version 1.1
    const bool isGameRunning = note ? *note == kUsedByGame : use == DataUse::Game;
    if (isGameRunning && use == DataUse::Game) throw GameIsRunning();
    throw std::runtime_error(DescribeConflict(folder.string(), isGameRunning, use));
  }
}

void SaveLastUse(const std::filesystem::path& folder, DataUse use) {
  if (folder.empty() || use == DataUse::Maintenance) return;
  WriteWholeFile(folder / kLastUseFile, use == DataUse::Game ? kUsedByGame : kUsedByServer);
}

}  // namespace Viza
