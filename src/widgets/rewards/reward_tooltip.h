#pragma once
#include "widgets/common_tooltip_args.h"

namespace Viza {

struct Chest;
struct RewardItem;
struct TrophyReward;

/// Tells in a tooltip what a reward is good for, or what can lie in a chest.
class RewardTooltip : public ICommonTooltipArgs {
 public:
  explicit RewardTooltip(const RewardItem& reward);
  explicit RewardTooltip(const TrophyReward& reward);

  std::string RewardName() const override { return m_name; }
  int RewardAmount() const override { return m_amount; }
  std::string RewardDescription() const override { return m_description; }

 private:
  std::string m_name, m_description;
  int m_amount;
};

}  // namespace Viza
