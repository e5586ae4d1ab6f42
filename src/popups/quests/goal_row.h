#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/slider.h"

namespace Viza {

/// A row in a list of quests, missions or achievements. Shows the goal, the progress, and the button to claim
/// the reward.
class GoalRow : public Component {
 public:
  struct Goal {
    std::string name;
    std::int64_t progress = 0;
    int maximum = 0;
    bool isDone = false;  // all rewards of the goal have been claimed
    bool isClaimable = false;
  };
  void ShowGoal(const Goal& goal);

 protected:
  bool IsClaimable() const { return m_goal.isClaimable; }
  void ShowWhyNotClaimable() const;

  Sprite normalBackground, completeBackground;
  Ref<Image> backgroundImage;
  Ref<Label> nameText, progressText;
  Ref<Slider> progressSlider;
  Ref<SceneObject> claimButton, completeCheckObj;
  Goal m_goal;
  COMPONENT(GoalRow, Component, normalBackground, completeBackground, backgroundImage, nameText, progressText,
            progressSlider, claimButton, completeCheckObj)
};

}  // namespace Viza
