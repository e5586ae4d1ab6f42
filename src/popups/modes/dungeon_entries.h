#pragma once
#include <span>
#include <string>
#include <vector>

#include "records/dungeons/dungeon_facts.h"
#include "rules/dungeons/dungeon_types.h"

namespace Viza {

struct MailReward;

/// A line in the list of dungeons: a chapter, a floor, or a dungeon of the week. Its texts are the player's.
struct DungeonEntry {
  std::string id, title;
  int done = 0, goal = 0;               // floors of a chapter, levels of a floor, clears in a week
  std::span<const MailReward> rewards;  // the next ones; empty once all are taken
  bool isClaimable = false;
  EarnDungeonRewardType rewardType{};  // as they are claimed, for floors with their level
  int rewardLevel = 0;
  bool isChapter = false;  // nothing to play by itself
  int level = 0;           // to play
  std::string locked;      // why it can't be played; empty when it can
};

/// How far the player may go into the dungeons.
struct DungeonAccess {
  int tier = 1, criticalDamage = 0;
  bool hasWeekly = false;
};

/// The chapters with their floors, then the weekly dungeon and its last reward.
std::vector<DungeonEntry> ListDungeons(DungeonFacts facts, const DungeonAccess& access);

/// A floor's name, or a weekly dungeon's; empty for others.
std::string TitleOfDungeon(std::string_view id);

/// Where the list opens: at the dungeon that was played last, else at a reward that waits, else at what comes
/// next.
std::size_t PlaceToOpen(const std::vector<DungeonEntry>& entries, std::string_view lastPlayed,
                        DungeonFacts facts);

}  // namespace Viza
