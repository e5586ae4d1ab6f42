#pragma once
#include "battle/core/gimmicks/gimmick_base.h"

namespace Viza {

/// Breaks only if its hit points equal the pips of the dice that are merged beside it.
class SteelBlock : public GimmickBase {
 public:
  void Attacked(int mergeLevel) override {
    if (mergeLevel == HP) HP = 0;
  }

 protected:
  const char* BreakSound() const override { return "BreakSteelBlock"; }
  const char* BreakEffect() const override { return "Effect/BreakSteelBlock"; }
};

}  // namespace Viza
