#include "battle/core/towers/kinds/installing_tower.h"

#include "battle/core/battle.h"
#include "rules/random_number_gen.h"

namespace Viza {

bool InstallingTower::CanInstall() const {
  return GetBattle().IsMaster() && GetBattle().GSM->IsVizaActiveState();
}

float InstallingTower::PickPathFraction() { return static_cast<float>(RandomNumberGen::NextDouble()); }

void InstallingTower::Install(InstallationType type, float distanceRate,
                              std::initializer_list<RoomValue> ownValues) {
  const int id = GetBattle().GetUniqueInstallationKey();
  const std::initializer_list<RoomValue> commonValues{static_cast<int>(type),
                                                      id,
                                                      player->UserId(),
                                                      GetBattle().GSM->GameTimestamp(),
                                                      distanceRate,
                                                      static_cast<std::uint8_t>(fieldPosition.x),
                                                      static_cast<std::uint8_t>(fieldPosition.y)};
  RoomValues data;
  data.reserve(commonValues.size() + ownValues.size());
  data.insert(data.end(), commonValues);
  data.insert(data.end(), ownValues);
  player->InstallationManager.RequestSetupInstallation(id, distanceRate, std::move(data));
}

void LayingTower::Fire(int pipIndex, Monster*, int powerUp) {
  PlayAnimation("dotFire", pipIndex);
  if (!IsSilenced() && CanInstall()) PlaceObject(FirePosition(pipIndex), powerUp);
}

}  // namespace Viza
