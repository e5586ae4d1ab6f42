#pragma once
#include "battle/core/gimmicks/gimmick_base.h"

namespace Viza {

/// Breaks when two dice are merged on a neighbouring slot, if each has as many pips as the block has hit
/// points.
class SteelBlock : public GimmickBase {
 public:
  void Attacked(int mergeLevel) override {
    if (mergeLevel == HP) HP = 0;
  }

 protected:
  const char* BreakSoundName() const override { return "BreakSteelBlock"; }
  const char* BreakEffectName() const override { return "Effect/BreakSteelBlock"; }
};

}  // namespace Viza
