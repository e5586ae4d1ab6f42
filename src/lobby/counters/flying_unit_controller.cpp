#include "lobby/counters/flying_unit_controller.h"

namespace Viza {

REGISTER_COMPONENT(FlyingUnitController);

/// Whoever waits for the end is told at once when nothing in view counts it.
static void Update(AddAmountType type, const PlayerDataChangeArgument& change) {
  if (FlyingUnit* unit = FlyingUnit::Of(type)) return unit->UpdateUnit(change);
  if (change.onFinal) change.onFinal();
}

using Change = const PlayerDataChangeArgument&;
void FlyingUnitController::OnTrophiesChanged(Change change) { Update(AddAmountType::Trophy, change); }
void FlyingUnitController::OnCoopTicketChanged(Change change) { Update(AddAmountType::CoopTicket, change); }
void FlyingUnitController::OnPlatinumTicketChanged(Change change) {
  Update(AddAmountType::PlatinumTicket, change);
}
void FlyingUnitController::OnMirrorTicketChanged(Change change) {
  Update(AddAmountType::MirrorTicket, change);
}
void FlyingUnitController::OnRubyChanged(Change change) { Update(AddAmountType::Ruby, change); }
void FlyingUnitController::OnCloverChanged(Change change) { Update(AddAmountType::Clover, change); }
void FlyingUnitController::OnCrownsChanged(Change change) { Update(AddAmountType::Crown, change); }
void FlyingUnitController::OnChangedCoopAdmission(Change change) {
  Update(AddAmountType::CoopAdmission, change);
}
void FlyingUnitController::OnChangedDungeonHeart(Change change) {
  Update(AddAmountType::DungeonHeart, change);
}

}  // namespace Viza
