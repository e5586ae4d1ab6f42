#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "popups/modes/ticket_renewal.h"

namespace Viza {

/// The hearts with which dungeons are entered, and when the next one comes.
class DungeonHearts : public Component {
 public:
  void Show();
  void OnEnabled() override { Start(Follow()); }

 private:
  Routine Follow();

  std::vector<Ref<Image>> dungeonHearts;
  Ref<Label> heartCountText, remainingTimeText;
  Ref<SceneObject> remainingTimePanel;
  TicketRenewal m_renewal;
  COMPONENT(DungeonHearts, Component, dungeonHearts, heartCountText, remainingTimeText, remainingTimePanel)
};

}  // namespace Viza
