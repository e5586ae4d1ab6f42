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
  distance = (side.MonsterManager.TotalDistance() - 2 * PathEndMargin()) * DistanceRate;
  position = dstPos = side.MonsterManager.GetPath().At(distance + PathEndMargin());
  m_remainingOffset = {};
  return alive = OnInit(data);
}

bool MonoInstallation::StartFlightFrom(FieldPosition from, Vec2 offset) {
  const auto* slot = player->VizaField.FindSlot(from);
  if (!slot) return false;
  position = slot->centre + offset;
  m_remainingOffset = dstPos - slot->centre;
  return offset.Length() < 1;
}

void MonoInstallation::Finish() {
  alive = false;
  player->InstallationManager.RequestRemoveInstallation(InstallationId, DistanceRate);
}

void MonoInstallation::ResumeWork() { player->InstallationManager.ScheduleWork(*this); }

bool MonoInstallation::NeedStartingAnimation() const {
  return GetBattle().MillisecondsSince(creationServerTimestamp) <= 1000;
}

bool MonoInstallation::MoveToTarget(float frameTime) {
  if (!NeedStartingAnimation() ||
      m_remainingOffset.x * m_remainingOffset.x + m_remainingOffset.y * m_remainingOffset.y <= 0.0005f) {
    position = dstPos;
    return true;
  }
  const float share = std::clamp(frameTime / Constants::installationMovingTime, 0.0f, 1.0f);
  position += (dstPos - position) * share;
  m_remainingOffset = m_remainingOffset * (1 - share);
  return false;
}

}  // namespace Viza
