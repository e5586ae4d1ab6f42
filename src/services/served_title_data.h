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
  /// Reads every KEY.json of a folder. A broken file throws, with its name and the cause.
  explicit ServedTitleData(const std::filesystem::path& folder);

  /// Puts the season and the dungeons of that Unix second in the place of those that have run out. True: the
  /// texts are others now.
  bool Renew(std::int64_t now);
  /// Hands out another text than the file of that name.
  void Replace(std::string_view key, std::string text);
  /// A season that has begun, also when it is over.
  const Season& SeasonOf(int number) const;

  /// Who starts the services again puts it back: nothing that players have begun changes below them, and
  /// nobody gets a prize twice.
  BegunContent begun;

  const std::map<std::string, std::string>& Texts() const { return m_texts; }
  /// Tells versions apart. Always above 0, as clients without a copy send -1.
  std::int32_t HashCode() const { return m_hashCode; }

 private:
  std::map<std::string, std::string> m_texts;
  std::int32_t m_hashCode = 1;
  Season m_season;  // as they were written
  Dungeon m_dungeon;
};

}  // namespace Viza
