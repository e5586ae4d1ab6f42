#include "battle/ui/field/viza_drag.h"

#include <algorithm>

#include "battle/core/gimmicks/gimmick_base.h"
#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "engine/draw/camera.h"
#include "engine/world.h"
#include "rules/constants/display.h"

namespace Viza {

REGISTER_COMPONENT(VizaDrag);

static constexpr float scaleMagificationOnDrag = 1.175f, scaleMagificationOnDragCancel = 0.75f;
static constexpr float yOffsetOnDrag = 0.025f, minJustTouchTime = 0.3f;

Vec2 VizaDrag::ScreenToWorldPosition(Vec2 screen) const {
  return Camera::Main().ScreenToObject(screen, m_views->PictureRoot()) * (1 / Canvas::kUnitsPerWorldUnit);
}

/// Returns the slot at a position, or null. The areas of the slots adjoin, so a touch between two dice still
/// selects one.
VizaField::Slot* VizaDrag::SlotAt(Vec2 position) const {
  for (Player* side : m_views->battle->sides) {
    auto& slots = side->VizaField.VizaSlots();
    const float reach = (slots[1].centre - slots[0].centre).Length() / 2;
    for (VizaField::Slot& slot : slots) {
      const Vec2 offset = position - slot.centre;
      if (std::abs(offset.x) <= reach && std::abs(offset.y) <= reach) return &slot;
    }
  }
  return nullptr;
}

NormalTowerBase* VizaDrag::HeldDie() const {
  if (!m_heldDieSide || !m_views->battle) return nullptr;
  NormalTowerBase* viza = m_heldDieSide->VizaField.GetNormalTowerFromSlot(m_heldDieSlot);
  return viza && viza->creationServerTimestamp == m_heldDieCreatedAt ? viza : nullptr;
}

static bool IsAllowedByTutorial(const NormalTowerBase& viza) {
  return viza.player->battle.gameType != GameType::Tutorial ||
         viza.player->VizaField.IsDraggable(viza.vizaType, viza.fieldPosition);
}

// ---- Touches

void VizaDrag::OnDragPossible(PointerEvent& event) {
  if (!m_views->battle || HeldDie()) return;  // ignores a second finger
  const Vec2 touch = startTouchPosition = ScreenToWorldPosition(event.position);
  NormalTowerBase* viza = DieAt(touch);
  if (!viza || !viza->IsCreatedAndReady() || m_views->battle->GSM->pause) return;
  if (!IsAllowedByTutorial(*viza)) return;
  event.usesDragThreshold = false;
  m_heldDieSide = viza->player;
  m_heldDieSlot = viza->fieldPosition;
  m_heldDieCreatedAt = viza->creationServerTimestamp;
  m_touchPosition = event.position;
  dragStartTime = World::Current().GetClock().GameTime();
  // The other player's dice can only be tapped, to show their information
  if (!m_heldDieSide->IsPlayerSelf()) return;
  touchOffset = viza->centre - touch;
  touchOffsetTarget = touchOffset + Vec2{0, yOffsetOnDrag};
  viza->dragging = true;
  viza->targetScale = scaleMagificationOnDrag;
  m_heldDieSide->VizaField.SetUnmergeableCover(viza);
  PlaySound("TakeDie");
}

void VizaDrag::OnTouchUp(PointerEvent& event) {
  NormalTowerBase* viza = HeldDie();
  const Vec2 touch = ScreenToWorldPosition(event.position);
  if (!viza) return NotifyIfGimmickTapped(touch);
  const bool isShortTouch = World::Current().GetClock().GameTime() - dragStartTime <= minJustTouchTime;
  if ((touch - startTouchPosition).Length() <= Constants::vizaInfoTouchThresholdDistance &&
      (isShortTouch || !viza->dragging))
    m_views->onDieTapped.Raise(*viza);
  const bool wasDragging = viza->dragging;
  EndDrag(scaleMagificationOnDragCancel);
  if (wasDragging) TryMerge(*viza, touch + touchOffset);
}

void VizaDrag::NotifyIfGimmickTapped(Vec2 touch) const {
  if (!m_views->battle || (touch - startTouchPosition).Length() > Constants::vizaInfoTouchThresholdDistance)
    return;
  const VizaField::Slot* slot = SlotAt(touch);
  if (slot && slot->gimmick) m_views->onGimmickTapped.Raise(*slot->gimmick);
}

void VizaDrag::OnFrame() {
  NormalTowerBase* viza = HeldDie();
  if (!viza) {
    if (m_heldDieSide) CancelDrag();  // the die was removed or replaced
    return;
  }
  if (!viza->IsCreatedAndReady() || m_views->battle->GSM->pause) return CancelDrag();
  if (!viza->dragging) return;
  const float share = std::min(1.0f, World::Current().GetClock().DeltaTime() * 16);
  touchOffset += (touchOffsetTarget - touchOffset) * share;
  m_views->MovePicture(*viza, ScreenToWorldPosition(m_touchPosition) + touchOffset);
}

// ---- The end of a drag

void VizaDrag::EndDrag(float scale) {
  if (NormalTowerBase* viza = HeldDie(); viza && viza->dragging) {
    viza->dragging = false;
    viza->scale = scale;
    viza->targetScale = 1;
  }
  if (m_heldDieSide && m_views->battle) m_heldDieSide->VizaField.SetUnmergeableCover(nullptr);
  m_heldDieSide = nullptr;
}

void VizaDrag::TryMerge(NormalTowerBase& viza, Vec2 mergePosition) const {
  NormalTowerBase* target = DieAt(mergePosition);
  if (target && target != &viza && !viza.MergeTo(*target)) PlaySound("Error1");
}

}  // namespace Viza
