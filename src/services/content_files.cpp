#include "services/content_files.h"

#include <algorithm>
#include <stdexcept>

#include "engine/device/assets.h"
#include "engine/device/whole_file.h"
#include "engine/json.h"
#include "rules/dated_content.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/event_mode.h"
#include "rules/title_data.h"
#include "rules/waves/dungeon_wave_info.h"
#include "services/fingerprint.h"

namespace Viza {

static constexpr std::string_view kWaveHashFile = "wave_info_hashcodes.json";
static constexpr std::string_view kWaveFilePrefix = "wave_info_", kWaveFileSuffix = ".json";
static constexpr std::string_view kRevisionSuffix = ".revision";
static constexpr std::string_view kLeaderboardTitlePrefix = "leaderboard_title";

/// Returns the id in the name of the dungeon's wave file.
static std::string GetWaveFileId(std::string_view dungeonId) {
  const auto* dungeon = DungeonHelper::FindWeeklyOrClanDungeon(TitleData::instance().dungeon(), dungeonId);
  return dungeon && !dungeon->waves.empty() ? dungeon->waves : std::string(dungeonId);
}

ContentFiles::ContentFiles(const std::filesystem::path& authored,
                           const std::filesystem::path& generatedContent, const BegunContent& begun)
    : m_begunContent(begun) {
  if (!authored.empty()) {
    for (const char* name : {"version", "revision"}) ReadFolder(name, authored / name);
    m_folders["mode"] = authored / "mode";
  }
  if (generatedContent.empty()) return;
  ReadFolder("waveInfo", generatedContent / "content/waveInfo");
  m_folders["images"] = generatedContent / "pictures/remote";
  if (authored.empty()) return;
  const std::filesystem::path own = authored / "waves.py",
                              used = GetAssetFolders().source / "content/waves.py";
  if (const auto text = ReadWholeFile(own); text && text != ReadWholeFile(used))
    throw std::runtime_error(own.string() + " isn't used: " +
                             (GetAssetFolders().isInstalled
                                  ? "an installed server can't change the waves. Delete the file"
                                  : "the waves come from " + used.string() +
                                        ". Move your changes there and delete the unused file"));
}

/// Returns a file's content, or nothing for links, which could point outside the folder.
static std::optional<std::string> ReadUnlessLink(const std::filesystem::path& file) {
  std::error_code ignored;
  return std::filesystem::is_symlink(file, ignored) ? std::nullopt : ReadWholeFile(file);
}

void ContentFiles::ReadFolder(const std::string& name, const std::filesystem::path& folder) {
  std::error_code missing;
  for (const auto& file : std::filesystem::directory_iterator(folder, missing))
    if (auto content = ReadUnlessLink(file.path()))
      m_files.emplace(name + '/' + file.path().filename().string(), std::move(*content));
}

ServiceReply ContentFiles::Get(std::string_view path) const {
  const std::size_t slash = path.rfind('/');
  if (slash == path.npos || slash == 0) return {404, {}};
  auto content = Find(path.substr(1, slash - 1), path.substr(slash + 1));
  return content ? ServiceReply{200, std::move(*content)} : ServiceReply{404, {}};
}

bool ContentFiles::CanHostMirrorRooms(const std::string& user) const {
  const auto event = ReadJson<EventMode>(Read("mode", "mode").value_or(""));
  return event && event->privateMirror && std::ranges::count(event->privateMirror->managerUids, user) > 0;
}

bool ContentFiles::IsSupportedVersion(const std::string& version) const {
  return m_folders.empty() || Read("revision", "revision_" + version);
}

std::optional<DungeonWaveInfo> ContentFiles::FindWaves(std::string_view dungeonId) const {
  const auto text = ReadWaveFile(dungeonId);
  return text ? DungeonWaveInfo::FromJson(*text) : std::nullopt;
}

std::optional<std::string> ContentFiles::Find(std::string_view folder, std::string_view name) const {
  // Clients of a version without a revision file get "0", which selects the current server functions.
  if (folder == "revision") return Read(folder, name).value_or("0");
  if (folder == "images") return ReadPictureOrRevision(name);
  if (folder != "waveInfo") return Read(folder, name);
  if (name == kWaveHashFile) return WriteWaveHashes();
  if (!name.starts_with(kWaveFilePrefix) || !name.ends_with(kWaveFileSuffix)) return std::nullopt;
  name.remove_prefix(kWaveFilePrefix.size());
  return ReadWaveFile(name.substr(0, name.size() - kWaveFileSuffix.size()));
}

std::optional<std::string> ContentFiles::Read(std::string_view folder, std::string_view name) const {
  if (const auto found = m_folders.find(folder); found != m_folders.end())
    return ReadUnlessLink(found->second / name);
  const auto file = m_files.find(std::string(folder) + '/' + std::string(name));
  return file == m_files.end() ? std::nullopt : std::optional(file->second);
}

std::optional<std::string> ContentFiles::ReadWaveFile(std::string_view dungeonId) const {
  if (const std::string* kept = m_begunContent.waves.Find(std::string(dungeonId))) return *kept;
  return Read("waveInfo",
              std::string(kWaveFilePrefix) + GetWaveFileId(dungeonId) + std::string(kWaveFileSuffix));
}

/// Returns the hashes of the dungeons' wave files by the dungeons' ids, as JSON.
std::string ContentFiles::WriteWaveHashes() const {
  OrderedMap<std::string, int> versions;
  const auto add = [&](const auto& dungeons) {
    for (const auto& dungeon : dungeons)
      if (const auto text = ReadWaveFile(dungeon.id))
        versions[dungeon.id] = Fingerprint().Add(*text).ToPositiveInt();
  };
  const Dungeon& dungeon = TitleData::instance().dungeon();
  add(dungeon.dungeons);
  add(dungeon.weeklyDungeons);
  add(dungeon.clanDungeons);
  return WriteJson(versions);
}

std::optional<std::string> ContentFiles::ReadPictureOrRevision(std::string_view name) const {
  const bool isRevision = name.ends_with(kRevisionSuffix);
  if (isRevision) name.remove_suffix(kRevisionSuffix.size());
  // The leaderboard's title picture is the same in all seasons.
  if (name.starts_with(kLeaderboardTitlePrefix)) name = "leaderboard_title.png";
  auto picture = Read("images", name);
  if (picture && isRevision) return std::to_string(Fingerprint().Add(*picture).ToPositiveInt());
  return picture;
}

}  // namespace Viza
