#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "rules/ranks/season.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

class SeasonPopup;
class SeasonRewardButton;
struct SeasonTierInformation;

/// A tier of the season, with its free reward and the reward of the season pass.
class SeasonTierItem : public Component {
 public:
  void Bind(const SeasonTier& tier, SeasonPopup& popup);
  /// Updates the displayed progress, and which rewards can be claimed.
  void Refresh(const SeasonTierInformation& information);
  /// Offers the next tier for diamonds.
  void OnBuyTierClicked();

 private:
  void ClaimReward(bool isQuori);
  void BuyTier(int price);
  void ShowOpeningCountdown(const SeasonTierInformation& information);

  Ref<Label> titleLabel, remainLabel, priceLabel;
  Ref<SceneObject> minEarnablePanel, maxUnlockedPanel, cooltimingPanel, reachedRoad, ableDiamond,
      unableDiamond;
  Ref<SeasonRewardButton> quoriRewardButton, freeRewardButton;
  Ref<SeasonPopup> m_popup;
  SeasonTier m_tier;
  COMPONENT(SeasonTierItem, Component, titleLabel, remainLabel, priceLabel, minEarnablePanel,
            maxUnlockedPanel, cooltimingPanel, reachedRoad, ableDiamond, unableDiamond, quoriRewardButton,
            freeRewardButton, OnBuyTierClicked)
};

}  // namespace Viza
