#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"

namespace Viza {

class RedBadge;
class UIRewardFrame;
struct TrophyReward;

/// Whether a reward isn't reached yet, can be claimed, or has been claimed.
enum class TrophyRewardButtonState { Normal, Earnable, Earned };

/// Shows a reward of the trophy road.
class TrophyRewardButton : public Component {
 public:
  /// A tap calls `onClick` if the reward can be claimed, and `onClickInfo` otherwise. Either may be empty.
  void SetButton(const TrophyReward& reward, std::function<void()> onClick,
                 std::function<void()> onClickInfo);
  void SetState(TrophyRewardButtonState state);
  /// Sets whether a request to claim the reward is pending. Meanwhile the button ignores taps.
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
  bool m_isClaimPending = false;
  COMPONENT(TrophyRewardButton, Component, rewardFrame, icon, amountText, earnableObject, earnedObject,
            coveredObject, redBadge, OnTapped)
};

/// Returns the reward's state. `maxTrophy` is the player's highest number of trophies since the last season
/// reset.
TrophyRewardButtonState StateOf(const TrophyReward& reward, int maxTrophy);
/// Shows on the button's badge whether the reward can be claimed.
void UpdateTrophyRewardBadge(const TrophyRewardButton& button, const TrophyReward& reward, int maxTrophy);

}  // namespace Viza
