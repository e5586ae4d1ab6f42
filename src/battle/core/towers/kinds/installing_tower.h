#pragma once
#include "battle/core/monsters/installation.h"
#include "battle/core/towers/normal_tower_base.h"
#include "online/rooms/room_value.h"

namespace Viza {

/// A die that lays things on its owner's path. The master decides where, and does it.
class InstallingTower : public NormalTowerBase {
 protected:
  bool MayInstall() const;
  /// A part of the path's length, by chance.
  static float PickPlace();
  /// `own`: what follows the slot in this kind's data.
  void Install(InstallationType type, float distanceRate, std::initializer_list<RoomValue> own);
};

/// One that does so with each shot, with or without monsters.
class LayingTower : public InstallingTower {
 protected:
  bool HasCannon() const final { return false; }
  void Fire(int point, Monster* monster, int powerUp) final;
  /// `offset`: from the die's middle to the point that fires.
  virtual void Lay(Vec2 offset, int powerUp) = 0;
};

}  // namespace Viza
