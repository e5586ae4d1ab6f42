#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/ui/slider.h"
#include "player/changes/player_data_change_argument.h"

namespace Viza {

class TrophyRewardButton;
struct TrophyReward;

/// The button on the battle page that opens the trophy road. Its gauge shows the trophies up to the next
/// reward. On the left of the gauge is a reward that can be claimed, if there is one, and on the right the
/// next reward.
class TrophyRoadButton : public Component {
 public:
  void OnStarted() override;
  void BindInitial();
  /// Opens the road at the player's position.
  void OpenTrophyRoad() { OpenTrophyRoadPopup(-1); }

 private:
  /// A change of the trophies from `from` to `to`, on a gauge that reaches from `start` to `end`.
  struct GaugeMove {
    int start = 0, end = 0;  // `end` is -1 if there is no next reward
    int from = 0, to = 0;
    float ProgressOf(int trophies) const;
  };
  Routine BindWhenReady();
  void OnTrophiesChanged(const PlayerDataChangeArgument& args);
  Routine ShowTrophiesAfterAnimation(int trophy, int maxTrophy);
  void ShowTrophies(int trophy, int maxTrophy);
  void AnimateGauge(const GaugeMove& move, std::function<void()> onFinal);
  void ShowCurrentSegment(int previousTrophy);
  void BindTrophyReward();
  void PlaceGauge();
  void BindRewardButton(const Ref<TrophyRewardButton>& button, const TrophyReward* reward);
  void OpenTrophyRoadPopup(int targetTrophy);

  Ref<SceneObject> gauge, leftRewardBalloon, rightRewardBalloon;
  Ref<TrophyRewardButton> leftRewardButton, rightRewardButton;
  Ref<Slider> gaugeSlider;
  Ref<Label> gaugeText;
  int m_trophy = 0, m_maxTrophy = -1;  // -1: nothing was shown yet
  Tween m_animation;
  RoutineHandle m_updateRoutine;
  COMPONENT(TrophyRoadButton, Component, gauge, leftRewardBalloon, rightRewardBalloon, leftRewardButton,
            rightRewardButton, gaugeSlider, gaugeText, OpenTrophyRoad)
};

}  // namespace Viza
