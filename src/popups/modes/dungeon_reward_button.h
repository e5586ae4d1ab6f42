#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class DungeonRewards;

/// Shows the next reward of a dungeon, or the prize of a DungeonGroup, with a check mark if all have been
/// claimed. A dungeon's reward includes the tickets for all its waves.
class DungeonRewardButton : public Component {
 public:
  /// If `click` is empty, the claim button is hidden.
  void SetButton(const DungeonEntry& entry, std::function<void()> click);

 private:
  void OnClick();

  Ref<DungeonRewards> rewards;
  Ref<SceneObject> openedObject, button;
  Ref<Label> firstClearText;
  std::function<void()> m_onClick;
  COMPONENT(DungeonRewardButton, Component, rewards, openedObject, button, firstClearText, OnClick)
};

}  // namespace Viza
