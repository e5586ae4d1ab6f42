#pragma once
#include <functional>

#include "engine/ui/pointer.h"
#include "widgets/cards/deck_viza.h"

namespace Viza {

/// A tower that is being placed in the deck. It follows the finger, and returns to its place when it is
/// released.
class DraggableViza : public DeckViza, public IDraggable, public ITouchUp, public ITapped {
 public:
  /// Called with the picture's world position.
  std::function<void(Vec2)> onDrag, onEndDrag;

  void OnDragPossible(PointerEvent& event) override;
  void OnDragMove(PointerEvent& event) override;
  void OnTouchUp(PointerEvent& event) override;
  // A tap that reached the page would cancel the placing of the tower
  void OnTapped(PointerEvent&) override {}
  void OnEnabled() override;

 private:
  Vec2 m_clickOffset;  // vector from the finger to the middle of the picture
  COMPONENT(DraggableViza, DeckViza)
};

}  // namespace Viza
