#include "lobby/deck/draggable_viza.h"

#include "engine/draw/camera.h"
#include "widgets/cards/viza_gauge.h"

namespace Viza {

REGISTER_COMPONENT(DraggableViza);

static Vec2 WorldPositionOf(const PointerEvent& event) {
  return Camera::Main().ScreenToWorld(event.position);
}

void DraggableViza::OnDragPossible(PointerEvent& event) {
  event.usesDragThreshold = false;
  m_clickOffset = vizaImage->Object().WorldPosition() - WorldPositionOf(event);
}

void DraggableViza::OnDragMove(PointerEvent& event) {
  vizaImage->Object().SetWorldPosition(WorldPositionOf(event) + m_clickOffset);
  if (onDrag) onDrag(vizaImage->Object().WorldPosition());
}

void DraggableViza::OnTouchUp(PointerEvent&) {
  const Vec2 at = vizaImage->Object().WorldPosition();
  vizaImage->Object().SetLocalPosition({});
  if (onEndDrag) onEndDrag(at);
}

/// Puts the picture back. The card may have been hidden while the player was dragging it.
void DraggableViza::OnEnabled() { vizaImage->Object().SetLocalPosition({}); }

}  // namespace Viza
