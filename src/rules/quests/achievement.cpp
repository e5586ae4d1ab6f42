#include "rules/quests/achievement.h"

#include <algorithm>
#include <cstdint>

namespace Viza {

std::vector<AchievementStep> AchievementItem::Organized() const {
  std::vector<AchievementStep> steps;
  if (rewardIds.empty()) return steps;
  std::int64_t goal = startValue;
  std::int64_t step = increment;
  while (goal <= endValue) {
    steps.push_back({static_cast<int>(goal), rewardIds[std::min(steps.size(), rewardIds.size() - 1)]});
    if (step <= 0) break;  // the goals no longer grow, so without this the loop might not end
    goal += step;
    step += expValue;
  }
  return steps;
}

const AchievementItem* Achievement::Find(AchievementType type) const {
  const auto found = std::ranges::find(achievements, type, &AchievementItem::type);
  return found == achievements.end() ? nullptr : &*found;
}

}  // namespace Viza
