#pragma once
#include "battle/core/gimmicks/gimmick_base.h"

namespace Viza {

class Rock : public GimmickBase {
 public:
  void Attacked(int /*mergeLevel*/) override { HP -= 1; }

 protected:
  const char* BreakSoundName() const override { return HP == 0 ? "BreakRockShort" : "BreakRock"; }
  const char* BreakEffectName() const override { return "Effect/BreakRock"; }
};

}  // namespace Viza
