#pragma once
#include <vector>

#include "rules/quests/quest_types.h"

namespace Viza {

/// One goal of an achievement, with its reward.
struct AchievementStep {
  int goal = 0;
  int rewardId = 0;  // the id of a reward in `Shop`

  bool operator==(const AchievementStep&) const = default;
};

/// An achievement, whose goals increase step by step.
struct AchievementItem {
  AchievementType type{};
  int startValue = 0;
  int endValue = 0;
  int increment = 0;
  int expValue = 0;            // how much each increment exceeds the previous one
  std::vector<int> rewardIds;  // one per goal; the last one is also used for all further goals

  std::vector<AchievementStep> Organized() const;
};
BOOST_DESCRIBE_STRUCT(AchievementItem, (), (type, startValue, endValue, increment, expValue, rewardIds))

struct Achievement {
  std::vector<AchievementItem> achievements;

  /// The first achievement of a type. Null if there is none.
  const AchievementItem* Find(AchievementType type) const;
};
BOOST_DESCRIBE_STRUCT(Achievement, (), (achievements))

}  // namespace Viza
