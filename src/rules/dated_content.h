#pragma once
#include <string>
#include <vector>

#include "engine/ordered_map.h"
#include "rules/dungeons/dungeon.h"
#include "rules/ranks/season.h"

namespace Viza {

/// What has begun stays as it was then, whatever is written anew meanwhile: only its end may still change.
struct BegunContent {
  /// All so far, since whoever comes back late closes the one that he has played. Of those without tiers an
  /// earlier version has noted only the number and the start.
  std::vector<Season> seasons;
  int nextSeason = 0;  // until then the last one goes on, as players have read
  std::vector<Dungeon_WeeklyDungeon> weeklyDungeons;
  std::vector<Dungeon_ClanDungeon> clanDungeons;
  OrderedMap<std::string, std::string> waves;  // the files of those dungeons
  /// The groups that all dungeons so far have named, since players may come late for their prizes.
  OrderedMap<std::string, std::string> weeklyPrizes, clanPrizes;  // by the first day
};
BOOST_DESCRIBE_STRUCT(BegunContent, (),
                      (seasons, nextSeason, weeklyDungeons, clanDungeons, waves, weeklyPrizes, clanPrizes))

/// Tells what runs, from what has begun and what is written now. What is written begins at its date, and what
/// runs goes on until then. A date that had passed when it was written breaks nothing off. Without a later
/// date, what is written repeats for ever, with the next number. Times are Unix seconds.
namespace DatedContent {

/// Puts the season that runs in the place of the one that is written.
void Renew(Season& season, BegunContent& begun, int now);

/// The same for the weekly and clan dungeons: also those to come, and those of the last week, whose rewards
/// players still claim.
void Renew(Dungeon& dungeon, BegunContent& begun, int now);

}  // namespace DatedContent
}  // namespace Viza
