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

/// The counters of what the player has done, by the names of their types; a missing one reads 0.
struct PlayerGameProgress {
  OrderedMap<std::string, std::int64_t> progress;
  OrderedMap<std::string, std::int64_t> bossProgress;  // kills by the boss's name

  /// `targetId` chooses the boss of KillBossSpecificCount; -1 means the plain counter.
  std::int64_t GetProgressValue(ProgressType type, int targetId = -1) const;
  std::int64_t GetProgressValue(std::string_view type, int targetId = -1) const;
  std::int64_t GetBossProgressValue(BossType boss) const;

  void Set(ProgressType type, std::int64_t value, int targetId = -1);
  void Set(BossType boss, std::int64_t value);
  void AddProgress(ProgressType type, std::int64_t value, int targetId = -1);
  void AddProgress(BossType boss, std::int64_t value);
};
BOOST_DESCRIBE_STRUCT(PlayerGameProgress, (), (progress, bossProgress))

/// The main quests that are finished, and the counter's value at which others started, by quest id.
struct PlayerQuestSaga {
  std::vector<int> completedMainQuest;
  OrderedMap<std::string, std::int64_t> mainQuestStartValue;

  std::int64_t GetMainQuestStartValue(int id) const;
  bool IsMainQuestDone(int id) const;

  /// The quests that are left, the current one first; as long as none is done, only the bundle's first.
  std::vector<const MainQuest*> GetNextMainQuest(const QuestBundle& bundle) const;
  std::vector<const MainQuest*> GetNextMainQuest() const;  // of the current title data
  void CompleteMainQuest(int id) { completedMainQuest.push_back(id); }
  /// A quest that begins now may count from here on.
  void SetStartValue(const QuestBase& quest, const PlayerGameProgress& progress);
};
BOOST_DESCRIBE_STRUCT(PlayerQuestSaga, (), (completedMainQuest, mainQuestStartValue))

/// The number of steps claimed of each achievement, by the name of its type.
struct PlayerAchievement {
  OrderedMap<std::string, int> playerAchievement;

  int GetStep(AchievementType type) const;
  int GetStep(std::string_view type) const;
  /// Whether `stepping` is the step that comes next.
  bool CheckValidStep(std::string_view type, int stepping);
  /// Counts a step, once and only in order; false otherwise.
  bool AddStep(std::string_view type, int stepping);
};
BOOST_DESCRIBE_STRUCT(PlayerAchievement, (), (playerAchievement))

}  // namespace Viza
