#pragma once
#include "core/device/prefs.h"
#include "engine/component_type.h"

namespace Viza {

/// Tells a newcomer what to do with the list of dungeons. A tap sends it away for a while.
class DungeonBubble : public Component {
 public:
  void Show(bool isNew) { Object().SetActive(isNew && Prefs::DungeonBubble::IsEnable()); }
  void DeActivate() { Object().SetActive(false); }
  void OnClick();
  COMPONENT(DungeonBubble, Component, OnClick)
};

}  // namespace Viza
