#include "lobby/counters/flying_unit_controller.h"

namespace Viza {

REGISTER_COMPONENT(FlyingUnitController);

/// If no active counter shows this type, `onFinal` is called at once.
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
