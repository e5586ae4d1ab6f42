#pragma once
#include <algorithm>
#include <string>

#include "battle/core/gimmicks/gimmick_base.h"
#include "engine/draw/sprite.h"

namespace Viza {

/// Returns the picture of an obstacle without its item. The stones and cracks of a rock show how many hit
/// points are left.
inline Sprite PictureOf(const GimmickBase& gimmick) {
  constexpr int kStoneCount = 5;
  if (gimmick.Type != Gimmick::Types::Rock) return "obstacle/steel_block";
  return "obstacle/rock_" + std::to_string(std::clamp(gimmick.HP, 1, GimmickBase::MaxHP + kStoneCount));
}

}  // namespace Viza
