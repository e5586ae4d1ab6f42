#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// A die that shoots differently in each of its phases. The master changes the phase, and all clients apply
/// it.
class PhaseTower : public NormalTowerBase {
 protected:
  double State() const override { return phase; }
  void LogicSelf() override;
  /// The duration of a phase in seconds.
  virtual float PhaseDuration(int ofPhase) const = 0;
  virtual int ChooseNextPhase() const = 0;
  virtual void OnNextPhaseChosen(int /*nextPhase*/) {}  // called on the master before the phase changes
};

}  // namespace Viza
