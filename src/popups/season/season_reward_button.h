#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "popups/season/season_reward_state.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

class SeasonPopup;
class UIRewardFrame;
struct RewardItem;
struct SeasonTier;

/// A reward of a season's tier. Tapping it claims or explains the reward.
class SeasonRewardButton : public Component {
 public:
  void Bind(const SeasonTier& tier, bool isQuori, SeasonPopup& popup, std::function<void()> onClick);
  void SetState(SeasonRewardState state);
  const RewardItem* Reward() const;  // null if shop.json doesn't contain it
  void OnTapped();

 private:
  void ShowToastMessage();

  Ref<UIRewardFrame> rewardFrame;
  Ref<Image> icon;
  Ref<Label> amountText;
  Ref<SceneObject> earnableObject, earnedObject, lockedObject;
  Ref<SeasonPopup> m_popup;
  std::function<void()> m_onClick;
  SeasonRewardState m_state{};
  int m_tierIndex = 0, m_rewardId = 0;
  bool m_isQuori = false;
  COMPONENT(SeasonRewardButton, Component, rewardFrame, icon, amountText, earnableObject, earnedObject,
            lockedObject, OnTapped)
};

}  // namespace Viza
