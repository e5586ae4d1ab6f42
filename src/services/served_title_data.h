#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "rules/dated_content.h"

namespace Viza {

/// The game's remote configuration: one JSON text for each key.
class ServedTitleData {
 public:
  ServedTitleData() = default;
  /// Reads every KEY.json of the folder; does nothing if there is no such folder. Throws with the file's name
  /// and the cause if a file is broken or missing.
  explicit ServedTitleData(const std::filesystem::path& folder);

  /// Updates the season and the dungeons to `now`, in Unix seconds. Returns whether the texts have changed.
  bool UpdateDatedContent(std::int64_t now);
  /// Serves this text instead of the file's.
  void ReplaceText(std::string_view key, std::string text);
  /// Returns the season with this number, even if it is over. If `begunContent` doesn't contain its content,
  /// returns the season from the content files.
  const Season& GetSeason(int number) const;

  /// The seasons and dungeons that have begun. `Services` saves them and restores them after a restart, so
  /// that they keep their content when the content files change.
  BegunContent begunContent;

  const std::map<std::string, std::string>& GetTexts() const { return m_texts; }
  /// Identifies the version of the texts. Always above 0, because clients without a copy send 0 or -1.
  std::int32_t GetHashCode() const { return m_hashCode; }

 private:
  std::map<std::string, std::string> m_texts;
  std::int32_t m_hashCode = 1;
  Season m_season;  // unchanged content of the files; `UpdateDatedContent` changes copies
  Dungeon m_dungeon;
};

}  // namespace Viza
