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

/// Whether a reward must still be earned, can be claimed, or has been claimed.
DEFINE_ENUM(DungeonRewardButtonType, Normal, Claimable, Claimed)

/// A dungeon in the list, or the prize of a group. Its texts are in the player's language.
struct DungeonEntry {
  std::string id, title;
  // The completed and the required number: levels of a floor, clears of a weekly or clan dungeon, or floors
  // of a chapter.
  int done = 0, goal = 0;
  std::vector<MailReward> rewards;  // the next ones to win or claim; the last ones if all are claimed
  DungeonRewardButtonType rewardState{};
  // Parameters for claiming the reward. Only floors use `rewardLevel`.
  EarnDungeonRewardType rewardType{};
  int rewardLevel = 0;
  int level = 0;  // the next level to play
  DungeonLockedReason reason{};
  std::string lockedText;  // `reason` as text
  DateTime start, end{};   // only set for weekly and clan dungeons

  bool IsClaimable() const { return rewardState == DungeonRewardButtonType::Claimable; }
  bool IsPlayable() const { return reason == DungeonLockedReason::None; }
};

/// A chapter with its floors, or a single weekly or clan dungeon. `prize` is the additional reward for
/// completing the group.
struct DungeonGroup {
  std::string id, title;
  std::vector<DungeonEntry> dungeons;
  std::optional<DungeonEntry> prize;

  bool IsFinished() const;  // whether all rewards have been claimed
};

/// The player's properties on which their access to dungeons depends.
struct DungeonAccess {
  int tier = 1, criticalDamage = 0;
  bool hasWeeklyDungeons = false, hasClanDungeons = false;

  static DungeonAccess OfPlayer();
};

/// Lists the chapters, then the weekly dungeons, then the clan dungeons.
std::vector<DungeonGroup> ListDungeons(DungeonFacts facts, const DungeonAccess& access);

/// Returns when the next weekly or clan dungeon begins or ends, or its rewards expire; DateTime::max() if
/// there is none.
DateTime NextDungeonChange(DungeonFacts facts);

/// Returns the text that a locked dungeon shows for this reason, in the player's language; empty if the
/// dungeon isn't locked.
std::string LockedText(DungeonLockedReason reason, const Dungeon_Prerequisite& required);

/// Returns the dungeon or chapter to which the list scrolls when it opens: the dungeon in `flow`, otherwise
/// the first floor or chapter with a reward to claim. Without either, returns the next dungeon to play, but
/// only if `flow` is in its initial state. Empty if the list doesn't scroll.
std::string FindDungeonScrollTarget(const QuorinPopupFlow& flow, DungeonFacts facts);

}  // namespace Viza
