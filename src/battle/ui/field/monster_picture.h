#pragma once
#include "core/images/picture_names.h"
#include "engine/draw/sprite.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// Returns the name of a monster's picture: boss/grim_reaper for "Boss/GrimReaper", monster/big for
/// "Enemy/Big".
inline std::string MonsterPictureName(std::string_view poolPath) {
  const std::size_t slash = poolPath.find('/');
  return PictureNames::InFolder(poolPath.starts_with("Boss") ? "boss" : "monster",
                                poolPath.substr(slash + 1));
}

/// Returns the picture of a boss. Empty for a round without a boss.
inline Sprite BossImage(BossType boss) {
  return boss == BossType::None ? Sprite() : Sprite(PictureNames::InFolder("boss", boss));
}

}  // namespace Viza
