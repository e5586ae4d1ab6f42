#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// Changes its way of shooting with time. The master moves the phases, everybody shoots by them.
class PhaseTower : public NormalTowerBase {
 protected:
  double State() const override { return phase; }
  void LogicSelf() override;
  /// Seconds that a phase lasts.
  virtual float PhaseDuration(int ofPhase) const = 0;
  virtual int NextPhase() = 0;
};

}  // namespace Viza
