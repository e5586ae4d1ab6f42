#pragma once
#include <string>
#include <vector>

#include "engine/ordered_map.h"
#include "rules/dungeons/dungeon.h"
#include "rules/ranks/season.h"

namespace Viza {

/// Dated content as it was when it began. So it stays until it is over, whatever is written anew meanwhile.
struct BegunContent {
  /// All, since players close theirs when they come back. Of some only the place is known: the number and the
  /// start.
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

/// Authored content with dates repeats for ever: when an entry has run out, the service of the title data
/// serves its successor instead, with the next number and later dates. Times are Unix seconds.
namespace DatedContent {

/// The season that runs at the time. It lasts until the next one begins that was written ahead, if there is
/// such a one. A date that had passed when it was written breaks nothing off.
void Renew(Season& season, BegunContent& begun, int now);

/// The weekly and clan dungeons that follow on each other around the time: the last one lasts until the next
/// begins. A finished one stays for a week, since players still claim its rewards.
void Renew(Dungeon& dungeon, BegunContent& begun, int now);

}  // namespace DatedContent
}  // namespace Viza
