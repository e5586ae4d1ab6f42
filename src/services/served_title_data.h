#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "rules/dungeons/dungeon.h"
#include "rules/ranks/season.h"

namespace Viza {

/// A season's number, and when it began.
struct SeasonMark {
  int number = 0, displayNumber = 0, startTimestamp = 0;
  bool operator==(const SeasonMark&) const = default;
};

/// The game's remote configuration: one JSON text for each key.
class ServedTitleData {
 public:
  ServedTitleData() = default;
  /// Reads every KEY.json of a folder. A broken file throws, with its name and the cause.
  explicit ServedTitleData(const std::filesystem::path& folder);

  /// Puts the season and the dungeons of that Unix second in the place of those that have run out. True: the
  /// texts are others now.
  bool Renew(std::int64_t now);
  /// The authored dungeon whose waves a dungeon plays.
  std::string TemplateOf(std::string_view dungeonId) const;

  /// The season that was served last. Who starts the services again puts it back: the next one follows it,
  /// also when the seasons have another length by now, and nobody gets a prize twice.
  SeasonMark lastSeason;

  const std::map<std::string, std::string>& Texts() const { return m_texts; }
  /// Tells versions apart. Always above 0, as clients without a copy send -1.
  std::int32_t HashCode() const { return m_hashCode; }

 private:
  void FollowLast(Season& season, std::int64_t now) const;

  std::map<std::string, std::string> m_texts;
  std::int32_t m_hashCode = 1;
  Season m_season;  // as they were written
  Dungeon m_dungeon;
};

}  // namespace Viza
