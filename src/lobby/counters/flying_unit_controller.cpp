#include "lobby/counters/flying_unit_controller.h"

namespace Viza {

REGISTER_COMPONENT(FlyingUnitController);

/// Passes the change to the active counter of this type. If there is none, calls `onFinal` at once.
static void ForwardToCounter(AddAmountType type, const PlayerDataChangeArgument& change) {
  if (FlyingUnit* unit = FlyingUnit::FindActive(type)) return unit->UpdateUnit(change);
  if (change.onFinal) change.onFinal();
}

void FlyingUnitController::OnTrophiesChanged(const PlayerDataChangeArgument& change) {
  ForwardToCounter(AddAmountType::Trophy, change);
}
void FlyingUnitController::OnCounterChanged(const PlayerDataChangeArgument& change) {
  if (change.counter != AddAmountType::Coin && change.counter != AddAmountType::Diamond)
    ForwardToCounter(change.counter, change);
}

}  // namespace Viza
