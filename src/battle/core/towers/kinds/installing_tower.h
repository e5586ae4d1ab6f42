#pragma once
#include "battle/core/monsters/installation.h"
#include "battle/core/towers/normal_tower_base.h"
#include "online/rooms/room_value.h"

namespace Viza {

/// A die that places objects on its owner's path. The client that is master places them for all clients.
class InstallingTower : public NormalTowerBase {
 protected:
  bool CanInstall() const;
  /// Returns a random position as a fraction of the path's length.
  static float PickPathFraction();
  /// Places an object on the path. `ownValues` depend on the type of the object.
  void Install(InstallationType type, float distanceRate, std::initializer_list<RoomValue> ownValues);
};

/// A die that places an object with each shot, even if there are no monsters.
class LayingTower : public InstallingTower {
 protected:
  bool HasCannon() const final { return false; }
  void Fire(int pipIndex, Monster* monster, int powerUp) final;
  /// `offset` is the position of the firing pip, relative to the die's centre.
  virtual void PlaceObject(Vec2 offset, int powerUp) = 0;
};

}  // namespace Viza
