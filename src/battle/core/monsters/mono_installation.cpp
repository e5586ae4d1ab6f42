#include "battle/core/monsters/mono_installation.h"

#include "battle/core/battle.h"
#include "battle/core/read_values.h"
#include "rules/constants/battle.h"

namespace Viza {

Battle& MonoInstallation::GetBattle() const { return player->battle; }

bool MonoInstallation::Init(Player& side, int id, const RoomValues& data) {
  const auto read = ReadValues<int, int, std::string, int, float>(data);
  if (!read) return false;
  creationServerTimestamp = std::get<3>(*read);
  DistanceRate = std::get<4>(*read);
  if (!(DistanceRate >= 0 && DistanceRate <= 1)) return false;
  player = &side;
  InstallationId = id;
  distance = (side.MonsterManager.TotalDistance() - 2 * PlacedRadius()) * DistanceRate;
  position = dstPos = side.MonsterManager.GetPath().At(distance + PlacedRadius());
  return alive = OnInit(data);
}

bool MonoInstallation::StartFrom(FieldPosition from, Vec2 offset) {
  const auto* slot = player->VizaField.FindSlot(from);
  if (slot) position = slot->place + offset;
  return slot && offset.Length() < 1;
}

void MonoInstallation::Finish() {
  alive = false;
  player->InstallationManager.RequestRemoveInstallation(InstallationId, DistanceRate);
}

void MonoInstallation::WorkAgain() { player->InstallationManager.LetWork(*this); }

bool MonoInstallation::NeedStartingAnimation() const {
  return GetBattle().Since(creationServerTimestamp) <= 1000;
}

bool MonoInstallation::MoveToTarget(float frameTime) {
  const Vec2 way = dstPos - position;
  if (!NeedStartingAnimation() || way.x * way.x + way.y * way.y <= 0.0005f) {
    position = dstPos;
    return true;
  }
  position += way * std::clamp(frameTime / Constants::installationMovingTime, 0.0f, 1.0f);
  return false;
}

}  // namespace Viza
