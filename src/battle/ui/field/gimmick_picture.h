#pragma once
#include <algorithm>
#include <string>

#include "battle/core/gimmicks/gimmick_base.h"
#include "engine/draw/sprite.h"

namespace Viza {

/// An obstacle without what it gives away. A rock shows by its cracks how much is left of it.
inline Sprite PictureOf(const GimmickBase& gimmick) {
  if (gimmick.Type != Gimmick::Types::Rock) return "obstacle/steel_block";
  const int cracks = std::clamp(GimmickBase::MaxHP - gimmick.HP, 0, 2);
  return "obstacle/rock_" + std::to_string(cracks + 1);
}

}  // namespace Viza
