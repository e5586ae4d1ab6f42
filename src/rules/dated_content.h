#pragma once
#include <string>
#include <vector>

#include "engine/ordered_map.h"
#include "rules/dungeons/dungeon.h"
#include "rules/ranks/season.h"

namespace Viza {

/// Seasons and dungeons that have begun. They keep their content when the operators change the content files;
/// only their end can still change.
struct BegunContent {
  /// Includes past seasons, because players who return late still get their rewards. A season that an earlier
  /// version saved has no tiers until DatedContent::Update() adds them.
  std::vector<Season> seasons;
  int nextSeason = 0;  // the end of the latest season, as announced to the players
  std::vector<Dungeon_WeeklyDungeon> weeklyDungeons;
  std::vector<Dungeon_ClanDungeon> clanDungeons;
  OrderedMap<std::string, std::string> waves;  // the contents of these dungeons' wave files, by dungeon id
  /// The `rewardId` of dungeons, by StartDateKey(). Includes past dungeons, because players who return late
  /// still get their prizes.
  OrderedMap<std::string, std::string> weeklyPrizes, clanPrizes;
};
BOOST_DESCRIBE_STRUCT(BegunContent, (),
                      (seasons, nextSeason, weeklyDungeons, clanDungeons, waves, weeklyPrizes, clanPrizes))

/// Determines which season and dungeons run, from those that have begun and those in the content files. A
/// season or dungeon in the files begins at its date, and the running one continues until then. A date that
/// was already in the past when it was written doesn't interrupt the running one. If the files contain no
/// later date, their content repeats forever with increasing numbers. Times are in Unix seconds.
namespace DatedContent {

/// Replaces the season from the content file with the current one, and updates `content`.
void Update(Season& season, BegunContent& content, int now);

/// Replaces the weekly and clan dungeons from the content files with those that apply now: running and future
/// ones, and those that ended in the last week, whose rewards players can still claim. Adds the dungeons
/// that have started to `content`.
void Update(Dungeon& dungeon, BegunContent& content, int now);

}  // namespace DatedContent
}  // namespace Viza
