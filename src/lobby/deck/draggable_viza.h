#pragma once
#include <functional>

#include "engine/ui/pointer.h"
#include "widgets/cards/deck_viza.h"

namespace Viza {

/// A tower on its way into the deck: it follows the finger, and goes back to its place when it is let go.
class DraggableViza : public DeckViza, public IDraggable, public ITouchUp, public ITapped {
 public:
  /// Both hear where it is, in the world.
  std::function<void(Vec2)> onDrag, onEndDrag;

  void OnDragPossible(PointerEvent& event) override;
  void OnDragMove(PointerEvent& event) override;
  void OnTouchUp(PointerEvent& event) override;
  void OnTapped(PointerEvent&) override {}  // a tap beside it would give up placing it
  void OnEnabled() override;

 private:
  Vec2 m_clickOffset;  // from the finger to the picture's middle
  COMPONENT(DraggableViza, DeckViza)
};

}  // namespace Viza
