#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "online/service_transport.h"

namespace Viza {

struct BegunContent;
struct DungeonWaveInfo;

/// The files that a game fetches by name: versions, the waves of dungeons, pictures that change with the
/// season and the event mode.
class ContentFiles {
 public:
  /// `authored` is the content folder, `built` what the build made of its sources. Empty: nothing is served.
  ContentFiles(const std::filesystem::path& authored, const std::filesystem::path& built,
               const BegunContent& begun);

  /// For a path such as "/images/season_banner.png".
  ServiceReply Get(std::string_view path) const;
  /// Whether a player may open mirror rooms for friends: the event's managers, whom the games know from the
  /// same file. Operators change it at any time.
  bool IsMirrorHost(const std::string& user) const;
  /// Whether games of this version are served. Without content there are only trials, of any version.
  bool IsServed(const std::string& version) const;
  /// The text of a dungeon's wave file, and what it says; nothing when there is none.
  std::optional<std::string> WaveFileOf(std::string_view dungeonId) const;
  std::optional<DungeonWaveInfo> WavesOf(std::string_view dungeonId) const;

 private:
  std::optional<std::string> Find(std::string_view folder, std::string_view name) const;
  std::optional<std::string> Read(std::string_view folder, std::string_view name) const;
  std::string ListWaves() const;
  std::optional<std::string> ReadPicture(std::string_view name) const;

  std::map<std::string, std::filesystem::path, std::less<>> m_folders;  // nothing outside them is served
  const BegunContent& m_begun;
};

}  // namespace Viza
