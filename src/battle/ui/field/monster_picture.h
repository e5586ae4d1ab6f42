#pragma once
#include "core/images/picture_names.h"
#include "engine/draw/sprite.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// "Boss/GrimReaper" looks like boss/grim_reaper, "Enemy/Big" like monster/big.
inline std::string MonsterPicture(std::string_view poolPath) {
  const std::size_t slash = poolPath.find('/');
  return PictureNames::Named(poolPath.starts_with("Boss") ? "boss" : "monster", poolPath.substr(slash + 1));
}

/// None for a round without a boss.
inline Sprite BossImage(BossType boss) {
  return boss == BossType::None ? Sprite() : Sprite(PictureNames::Named("boss", boss));
}

}  // namespace Viza
