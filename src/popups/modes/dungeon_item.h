#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/slider.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class UIRewardFrame;

/// A dungeon in the list: how far the player is in it, what comes next, and the button to play it or to take
/// what waits.
class DungeonItem : public Component {
 public:
  std::function<void(const DungeonEntry&)> OnPlay;

  void SetItem(const DungeonEntry& entry);

 private:
  void OnPlayClicked();
  void OnClaimClicked();

  Ref<Image> background, rewardImage;
  Ref<Label> title, progressText, rewardAmount, lockedText;
  Ref<Slider> progress;
  Ref<UIRewardFrame> rewardFrame;
  Ref<SceneObject> reward, playButton, claimButton, completeObject, lockedObject;
  DungeonEntry m_entry;
  COMPONENT(DungeonItem, Component, background, rewardImage, title, progressText, rewardAmount, lockedText,
            progress, rewardFrame, reward, playButton, claimButton, completeObject, lockedObject,
            OnPlayClicked, OnClaimClicked)
};

}  // namespace Viza
