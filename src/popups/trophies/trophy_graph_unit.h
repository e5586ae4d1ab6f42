#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "rules/rewards/chest.h"

namespace Viza {

class TrophyRewardButton;

/// One reward on the trophy road, with the trophies that it takes.
class TrophyGraphUnit : public Component {
 public:
  static constexpr float Height = 290;

  std::function<void()> OnEarnTrophyReward;  // the reward was taken, or may have been

  /// The player's best trophies decide whether the reward is reached.
  void SetUnit(const TrophyReward& reward, int maxTrophy);
  /// Where the road begins, without a reward.
  void SetUnitAsFirst();
  /// Shows whether the reward was taken, also by a badge.
  void Refresh(int maxTrophy);
  void Preview();

 private:
  void OnTapped();
  void EarnTrophyReward();
  void ShowInfo();

  Ref<Label> trophyText, nameText;
  Ref<SceneObject> rewardObject;
  Ref<TrophyRewardButton> normalButton;
  TrophyReward m_reward;
  COMPONENT(TrophyGraphUnit, Component, trophyText, nameText, rewardObject, normalButton, OnTapped, Preview)
};

}  // namespace Viza
