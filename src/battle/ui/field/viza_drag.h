#pragma once
#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/battle_views.h"
#include "engine/ui/pointer.h"

namespace Viza {

/// Lets the player drag dice onto each other, and tap dice and obstacles for information. Receives all
/// touches on the field, so that the whole slot reacts.
class VizaDrag : public Component, public IDraggable, public ITouchUp {
 public:
  void OnCreated() override { m_views = Object().GetHereOrAbove<BattleViews>(); }
  void OnDragPossible(PointerEvent& event) override;  // picks up the die as soon as it is pressed
  void OnDragMove(PointerEvent& event) override { m_touchPosition = event.position; }
  void OnTouchUp(PointerEvent& event) override;
  void OnFrame() override;
  void OnDisabled() override { CancelDrag(); }

 private:
  VizaField::Slot* SlotAt(Vec2 position) const;
  NormalTowerBase* DieAt(Vec2 position) const {
    const VizaField::Slot* slot = SlotAt(position);
    return slot ? slot->viza : nullptr;
  }
  /// Returns the held die. Null if no die is held, or if the die has left its slot.
  NormalTowerBase* HeldDie() const;
  Vec2 ScreenToWorldPosition(Vec2 screen) const;  // converts screen coordinates to the battle's units
  void NotifyIfGimmickTapped(Vec2 touch) const;
  void CancelDrag() { EndDrag(1); }
  void EndDrag(float scale);
  void TryMerge(NormalTowerBase& viza, Vec2 mergePosition) const;

  Ref<BattleViews> m_views;
  Player* m_heldDieSide = nullptr;
  FieldPosition m_heldDieSlot;
  int m_heldDieCreatedAt = 0;  // creation time of the held die; shows whether another die has replaced it
  Vec2 m_touchPosition;        // in screen coordinates
  Vec2 startTouchPosition, touchOffset, touchOffsetTarget;
  double dragStartTime = 0;
  COMPONENT(VizaDrag, Component)
};

}  // namespace Viza
