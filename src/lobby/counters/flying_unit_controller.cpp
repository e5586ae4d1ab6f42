#include "lobby/counters/flying_unit_controller.h"

namespace Viza {

REGISTER_COMPONENT(FlyingUnitController);

/// Passes the change to the active counter of this type. If there is none, calls `onFinal` at once.
static void Update(AddAmountType type, const PlayerDataChangeArgument& change) {
  if (FlyingUnit* unit = FlyingUnit::Of(type)) return unit->UpdateUnit(change);
  if (change.onFinal) change.onFinal();
}

void FlyingUnitController::OnTrophiesChanged(const PlayerDataChangeArgument& change) {
  Update(AddAmountType::Trophy, change);
}
void FlyingUnitController::OnCounterChanged(const PlayerDataChangeArgument& change) {
  if (change.counter != AddAmountType::Coin && change.counter != AddAmountType::Diamond)
    Update(change.counter, change);
}

}  // namespace Viza
