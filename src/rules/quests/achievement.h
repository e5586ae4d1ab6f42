#pragma once
#include <vector>

#include "rules/quests/quest_types.h"

namespace Viza {

/// One goal of an achievement and what it gives.
struct AchievementStep {
  int evaluationValue = 0;
  int rewardId = 0;  // a reward of the shop

  bool operator==(const AchievementStep&) const = default;
};

/// An achievement with its row of growing goals.
struct AchievementItem {
  AchievementType type{};
  int startValue = 0;
  int endValue = 0;
  int increment = 0;
  int expValue = 0;            // by which the increment itself grows
  std::vector<int> rewardIds;  // the last one stands for all further goals

  std::vector<AchievementStep> Organized() const;
};
BOOST_DESCRIBE_STRUCT(AchievementItem, (), (type, startValue, endValue, increment, expValue, rewardIds))

struct Achievement {
  std::vector<AchievementItem> achievements;

  /// The first achievement of a type; null when there is none.
  const AchievementItem* Find(AchievementType type) const;
};
BOOST_DESCRIBE_STRUCT(Achievement, (), (achievements))

}  // namespace Viza
