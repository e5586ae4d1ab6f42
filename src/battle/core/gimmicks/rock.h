#pragma once
#include "battle/core/gimmicks/gimmick_base.h"

namespace Viza {

class Rock : public GimmickBase {
 public:
  void Attacked(int /*mergeLevel*/) override { HP -= 1; }

 protected:
  const char* BreakSound() const override { return HP == 0 ? "BreakRockShort" : "BreakRock"; }
  const char* BreakEffect() const override { return "Effect/BreakRock"; }
};

}  // namespace Viza
