#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ordered_map.h"
#include "rules/battles/battle_types.h"
#include "rules/quests/quest_types.h"

namespace Viza {

struct MainQuest;
struct QuestBase;
struct QuestBundle;

/// The player's progress counters, by the names of their `ProgressType`. Missing counters are 0.
struct PlayerGameProgress {
  OrderedMap<std::string, std::int64_t> progress;
  OrderedMap<std::string, std::int64_t> bossProgress;  // number of kills, by the name of the boss

  /// With KillBossSpecificCount, `targetId` selects the boss. -1 selects the plain counter of the type.
  std::int64_t GetProgressValue(ProgressType type, int targetId = -1) const;
  std::int64_t GetProgressValue(std::string_view type, int targetId = -1) const;
  std::int64_t GetBossProgressValue(BossType boss) const;

  void Set(ProgressType type, std::int64_t value, int targetId = -1);
  void Set(BossType boss, std::int64_t value);
  void AddProgress(ProgressType type, std::int64_t value, int targetId = -1);
  void AddProgress(BossType boss, std::int64_t value);
};
BOOST_DESCRIBE_STRUCT(PlayerGameProgress, (), (progress, bossProgress))

/// The finished main quests, and the values of the counters when quests began, by quest id.
struct PlayerQuestSaga {
  std::vector<int> completedMainQuest;
  OrderedMap<std::string, std::int64_t> mainQuestStartValue;

  std::int64_t GetMainQuestStartValue(int id) const;
  bool IsMainQuestDone(int id) const;

  /// Returns the unfinished quests, the current one first. If no quest is finished yet, returns only the
  /// first quest of the bundle.
  std::vector<const MainQuest*> GetNextMainQuest(const QuestBundle& bundle) const;
  std::vector<const MainQuest*> GetNextMainQuest() const;  // uses the quests of the current title data
  void CompleteMainQuest(int id) { completedMainQuest.push_back(id); }
  /// If `quest.recount` is set, stores the current value of the quest's counter, so that only later progress
  /// counts.
  void SetStartValue(const QuestBase& quest, const PlayerGameProgress& progress);
};
BOOST_DESCRIBE_STRUCT(PlayerQuestSaga, (), (completedMainQuest, mainQuestStartValue))

/// The number of claimed steps of each achievement, by the name of its type.
struct PlayerAchievement {
  OrderedMap<std::string, int> playerAchievement;

  int GetStep(AchievementType type) const;
  int GetStep(std::string_view type) const;
  /// Whether `stepping` is the next step.
  bool CheckValidStep(std::string_view type, int stepping) const;
  /// Marks a step as claimed. Returns false if it isn't the next one.
  bool AddStep(std::string_view type, int stepping);
};
BOOST_DESCRIBE_STRUCT(PlayerAchievement, (), (playerAchievement))

}  // namespace Viza
