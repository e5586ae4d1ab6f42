#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "rules/rewards/chest.h"

namespace Viza {

class TrophyRewardButton;

/// A reward on the trophy road, with the number of trophies that it requires.
class TrophyGraphUnit : public Component {
 public:
  static constexpr float Height = 290;

  // Called after a claim, even if it failed, because the reward may already have been claimed.
  std::function<void()> OnEarnTrophyReward;

  /// The reward can't be claimed if `maxTrophy` is less than `reward.trophy`.
  void SetUnit(const TrophyReward& reward, int maxTrophy);
  /// Shows the start of the road, which has no reward.
  void SetUnitAsFirst();
  /// Updates the button and its badge.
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
