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
  m_way = {};
  return alive = OnInit(data);
}

bool MonoInstallation::StartFrom(FieldPosition from, Vec2 offset) {
  const auto* slot = player->VizaField.FindSlot(from);
  if (!slot) return false;
  position = slot->place + offset;
  m_way = dstPos - slot->place;
  return offset.Length() < 1;
}

void MonoInstallation::Finish() {
  alive = false;
  player->InstallationManager.RequestRemoveInstallation(InstallationId, DistanceRate);
}

void MonoInstallation::WorkAgain() { player->InstallationManager.LetWork(*this); }

bool MonoInstallation::NeedStartingAnimation() const {
  return GetBattle().MillisecondsSince(creationServerTimestamp) <= 1000;
}

bool MonoInstallation::MoveToTarget(float frameTime) {
  if (!NeedStartingAnimation() || m_way.x * m_way.x + m_way.y * m_way.y <= 0.0005f) {
    position = dstPos;
    return true;
  }
  const float share = std::clamp(frameTime / Constants::installationMovingTime, 0.0f, 1.0f);
  position += (dstPos - position) * share;
  m_way = m_way * (1 - share);
  return false;
}

}  // namespace Viza
