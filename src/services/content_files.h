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

/// The files that clients download by name: versions, the waves of dungeons, the event mode, and pictures.
/// Versions and waves are read at the start, because an update can replace or delete them while the server is
/// running.
class ContentFiles {
 public:
  /// `authored` is the content folder, `generatedContent` the folder with the waves and pictures that the
  /// build has generated. If a path is empty, the files of that folder aren't served.
  ContentFiles(const std::filesystem::path& authored, const std::filesystem::path& generatedContent,
               const BegunContent& begun);

  /// Returns the file for a path such as "/images/season_banner.png".
  ServiceReply Get(std::string_view path) const;
  /// Whether the player is one of the event's managers, who may open mirror rooms for friends.
  bool CanHostMirrorRooms(const std::string& user) const;
  /// Whether clients of this version may look for a match. Without content folders, all versions may.
  bool IsSupportedVersion(const std::string& version) const;
  /// The text of a dungeon's wave file, and its parsed content.
  std::optional<std::string> ReadWaveFile(std::string_view dungeonId) const;
  std::optional<DungeonWaveInfo> FindWaves(std::string_view dungeonId) const;

 private:
  void ReadFolder(const std::string& name, const std::filesystem::path& folder);
  std::optional<std::string> Find(std::string_view folder, std::string_view name) const;
  std::optional<std::string> Read(std::string_view folder, std::string_view name) const;
  std::string WriteWaveHashes() const;
  std::optional<std::string> ReadPictureOrRevision(std::string_view name) const;

  // The folders whose files are read for each request, by their names in requests.
  std::map<std::string, std::filesystem::path, std::less<>> m_folders;
  // The contents of the other files, by folder and name: "version/version_info".
  std::map<std::string, std::string, std::less<>> m_files;
  const BegunContent& m_begunContent;
};

}  // namespace Viza
