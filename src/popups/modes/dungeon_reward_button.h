#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class DungeonRewards;

/// What the next reward of a dungeon holds, and whether it can be taken. A dungeon's own shows also the
/// tickets that all its waves bring.
class DungeonRewardButton : public Component {
 public:
  /// Without a click step it only shows.
  void SetButton(const DungeonEntry& entry, std::function<void()> click);

 private:
  void OnClick();

  Ref<DungeonRewards> rewards;
  Ref<SceneObject> openedObject, button;
  Ref<Label> firstClearText;  // may be absent
  std::function<void()> m_onClick;
  COMPONENT(DungeonRewardButton, Component, rewards, openedObject, button, firstClearText, OnClick)
};

}  // namespace Viza
