#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/slider.h"

namespace Viza {

/// A row of a list of quests or missions: the goal, how far the player is, and the button that takes the
/// reward.
class GoalRow : public Component {
 public:
  struct Goal {
    std::string name;
    std::int64_t progress = 0;
    int maximum = 0;
    bool isDone = false;  // and its reward taken
    bool isClaimable = false;
  };
  void ShowGoal(const Goal& goal);

 protected:
  /// Whether the reward can be taken; otherwise it tells the player why not.
  bool CheckClaimable() const;

  Sprite normalBack, completeBack;
  Ref<Image> backgroundImage;
  Ref<Label> nameText, progressText;
  Ref<Slider> progressSlider;
  Ref<SceneObject> claimButton, completeCheckObj;
  Goal m_goal;
  COMPONENT(GoalRow, Component, normalBack, completeBack, backgroundImage, nameText, progressText,
            progressSlider, claimButton, completeCheckObj)
};

}  // namespace Viza
