#pragma once
#include <string>
#include <vector>

#include "rules/rewards/reward_records.h"

namespace Viza {

/// The conditions under which a player can play a dungeon.
struct Dungeon_Prerequisite {
  std::string dungeonId;  // a floor that must have been cleared; may be empty
  int tier = 0;           // the trophy tier
  int cd = 0;             // critical damage
};
BOOST_DESCRIBE_STRUCT(Dungeon_Prerequisite, (), (dungeonId, tier, cd))

/// A group of floors, with its own reward.
struct Dungeon_Chapter {
  std::string id;  // "CHAP" and a number
  int order = 0;
  std::vector<std::string> dungeonIds;
  std::vector<MailReward> rewards;
};
BOOST_DESCRIBE_STRUCT(Dungeon_Chapter, (), (id, order, dungeonIds, rewards))

/// A dungeon floor. Unlike weekly and clan dungeons, it has no dates.
struct Dungeon_Dungeon {
  std::string id;
  Dungeon_Prerequisite prerequisite;
  int order = 0;
  int finalWave = 0;
  std::vector<MailReward> rewards;       // required, but players only receive `levelRewards`
  std::vector<MailReward> levelRewards;  // one for each level
};
BOOST_DESCRIBE_STRUCT(Dungeon_Dungeon, (), (id, prerequisite, order, finalWave, rewards, levelRewards))

/// A dungeon that is open for some days.
struct Dungeon_WeeklyDungeon {
  std::string id;
  std::string rewardId;
  std::string startDate;  // in UTC, such as "2026-01-05T00:00Z"
  std::string endDate;
  Dungeon_Prerequisite prerequisite;
  int order = 0;
  int finalWave = 0;
  int repeat = 0;                        // how many victories are rewarded
  std::vector<MailReward> rewards;       // for each of these victories
  std::vector<MailReward> finalRewards;  // after the last of them
  std::string waves;  // id of the dungeon whose wave file is used; empty means this dungeon
};
BOOST_DESCRIBE_STRUCT(Dungeon_WeeklyDungeon, (),
                      (id, rewardId, startDate, endDate, prerequisite, order, finalWave, repeat, rewards,
                       finalRewards, waves))

/// Returns the key of the dungeon's leaderboard: its start date. The time is included unless it is midnight,
/// because two dungeons can start on the same day.
std::string StartDateKey(const Dungeon_WeeklyDungeon& dungeon);

/// A weekly dungeon for the members of a clan.
struct Dungeon_ClanDungeon : Dungeon_WeeklyDungeon {};
BOOST_DESCRIBE_STRUCT(Dungeon_ClanDungeon, (Dungeon_WeeklyDungeon), ())

/// The dungeons that the operators offer.
struct Dungeon {
  bool activated = false;
  std::vector<Dungeon_Chapter> chapters;
  std::vector<Dungeon_Dungeon> dungeons;
  std::vector<Dungeon_WeeklyDungeon> weeklyDungeons;
  std::vector<Dungeon_ClanDungeon> clanDungeons;

  /// Return the weekly or clan dungeon that is open now, or null.
  const Dungeon_WeeklyDungeon* GetOngoingWeekly() const;
  const Dungeon_ClanDungeon* GetOngoingClan() const;
  bool HasOngoingWeekly() const { return GetOngoingWeekly() != nullptr; }
  bool HasOngoingClan() const { return GetOngoingClan() != nullptr; }
};
BOOST_DESCRIBE_STRUCT(Dungeon, (), (activated, chapters, dungeons, weeklyDungeons, clanDungeons))

}  // namespace Viza
