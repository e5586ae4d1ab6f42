#pragma once
#include <optional>
#include <string>
#include <vector>

#include "records/dungeons/dungeon_facts.h"
#include "rules/dungeons/dungeon_types.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

struct Dungeon_Prerequisite;
struct QuorinPopupFlow;

/// Whether a reward is still to be earned, waits for the player, or is taken.
DEFINE_ENUM(DungeonRewardButtonType, Normal, Claimable, Claimed)

/// A dungeon in the list, or the prize for all that belong together. Its texts are the player's.
struct DungeonEntry {
  std::string id, title;
  int done = 0, goal = 0;           // levels of a floor, clears in a week, floors of a chapter
  std::vector<MailReward> rewards;  // what waits, or comes next; empty when there is no more
  DungeonRewardButtonType reward{};
  EarnDungeonRewardType rewardType{};  // as it is claimed, for floors with their level
  int rewardLevel = 0;
  int level = 0;  // to play
  DungeonLockedReason reason{};
  std::string locked;     // the same in words
  DateTime start, end{};  // of one that is open for some days

  bool IsClaimable() const { return reward == DungeonRewardButtonType::Claimable; }
  bool IsPlayable() const { return reason == DungeonLockedReason::None; }
};

/// A chapter with its floors, or a dungeon of the week. What is done for the prize is counted there.
struct DungeonGroup {
  std::string id, title;
  std::vector<DungeonEntry> dungeons;
  std::optional<DungeonEntry> prize;

  bool IsFinished() const;  // nothing is left to win
};

/// How far the player may go into the dungeons.
struct DungeonAccess {
  int tier = 1, criticalDamage = 0;
  bool hasWeekly = false, hasClan = false;

  static DungeonAccess OfPlayer();
};

/// The chapters, then the weekly dungeons, then the clan's.
std::vector<DungeonGroup> ListDungeons(DungeonFacts facts, const DungeonAccess& access);

/// When the next dungeon begins or ends; far away when none does.
DateTime NextDungeonChange(DungeonFacts facts);

/// Why a dungeon is locked; empty when it isn't.
std::string LockedText(DungeonLockedReason reason, const Dungeon_Prerequisite& required);

/// Where the list opens: at the dungeon that was played last, else at a reward that waits, else, for who
/// comes for the first time, at what comes next. Empty: it stays where it is.
std::string DungeonToOpen(const QuorinPopupFlow& flow, DungeonFacts facts);

}  // namespace Viza
