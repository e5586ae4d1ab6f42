#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"

namespace Viza {

class RedBadge;
class UIRewardFrame;
struct TrophyReward;

/// Whether a reward's trophies are reached, and whether it was taken.
enum class TrophyRewardButtonState { Normal, Earnable, Earned };

/// A reward of the trophy road: to take, or to read about.
class TrophyRewardButton : public Component {
 public:
  /// Both calls may be absent.
  void SetButton(const TrophyReward& reward, std::function<void()> onClick,
                 std::function<void()> onClickInfo);
  void SetState(TrophyRewardButtonState state);
  /// Its reward is on the way: it can't be pressed.
  void SetPending(bool pending);
  RedBadge* GetRedBadge() const { return redBadge.Get(); }
  void OnTapped();

 private:
  void SetTextColor();

  Ref<UIRewardFrame> rewardFrame;
  Ref<Image> icon;
  Ref<Label> amountText;
  Ref<SceneObject> earnableObject, earnedObject, coveredObject;
  Ref<RedBadge> redBadge;
  std::function<void()> m_clickHandler, m_clickInfoHandler;
  TrophyRewardButtonState m_state{};
  bool m_pending = false;
  COMPONENT(TrophyRewardButton, Component, rewardFrame, icon, amountText, earnableObject, earnedObject,
            coveredObject, redBadge, OnTapped)
};

/// By the player's best trophies.
TrophyRewardButtonState StateOf(const TrophyReward& reward, int maxTrophy);
/// Lets the button's badge tell whether the reward can be taken, which is returned.
bool PublishTrophyReward(const TrophyRewardButton& button, const TrophyReward& reward, int maxTrophy);

}  // namespace Viza
