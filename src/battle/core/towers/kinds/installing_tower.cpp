#include "battle/core/towers/kinds/installing_tower.h"

#include "battle/core/battle.h"
#include "rules/random_number_gen.h"

namespace Viza {

bool InstallingTower::MayInstall() const {
  return GetBattle().IsMaster() && GetBattle().GSM->IsVizaActiveState();
}

float InstallingTower::RandomPathFraction() { return static_cast<float>(RandomNumberGen::NextDouble()); }

void InstallingTower::Install(InstallationType type, float distanceRate,
                              std::initializer_list<RoomValue> own) {
  const int id = GetBattle().GetUniqueInstallationKey();
  const std::initializer_list<RoomValue> head{static_cast<int>(type),
                                              id,
                                              player->UserId(),
                                              GetBattle().GSM->GameTimestamp(),
                                              distanceRate,
                                              static_cast<std::uint8_t>(fieldPosition.x),
                                              static_cast<std::uint8_t>(fieldPosition.y)};
  RoomValues data;
  data.reserve(head.size() + own.size());
  data.insert(data.end(), head);
  data.insert(data.end(), own);
  player->InstallationManager.RequestSetupInstallation(id, distanceRate, std::move(data));
}

void LayingTower::Fire(int point, Monster*, int powerUp) {
  PlayAnimation("dotFire", point);
  if (!IsSilenced() && MayInstall()) Lay(FirePosition(point), powerUp);
}

}  // namespace Viza
