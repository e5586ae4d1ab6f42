// Counts kills and damage, and records the player's actions.
#include "battle/core/battle.h"
#include "rules/constants/board.h"

namespace Viza {

void Player::AddBossKillCount(BossType type) {
  BossKillCount += 1;
  SpecificBossKillCount[static_cast<int>(type)] += 1;
}

void Player::AddDamageResultProperties(VizaType type, std::int64_t damage, bool killed) {
  const int slot = GetHandSlot(type);
  if (slot < 0) return;  // a dungeon's board can have dice that aren't in the hand
  const double now = World::Current().GetClock().GameTime();
  propertyQueue.AddProperty(HandDamageDealt[slot], damage, now);
  if (!killed) return;
  MonsterKillCount += 1;
  propertyQueue.AddProperty(HandKillCount[slot], 1, now);
}

int Player::GetMonsterKillCount() const {
  int sum = 0;
  for (int slot = 0; slot < Constants::handVizaCount; ++slot) sum += HandKillCount.At(slot);
  return sum;
}

void Player::FlushQueuedProperties() {
  propertyQueue.Flush();
  SendChanges();
}

void Player::AddPlayerAction(PlayerActionType type, int cost, VizaType vizaType,
                             std::span<const FieldPosition> coords, std::string_view skillType) {
  if (!playerActionActive) return;
  const int now = battle.GSM->GameTimestamp() - battle.GSM->gameStateInfo.startRoomServerTimestamp;
  m_actions.push_back(
      {now, type, cost, vizaType, std::vector(coords.begin(), coords.end()), std::string(skillType)});
}
std::span<const PlayerActionDatum> Player::FlushPlayerActionData(std::size_t& read) const {
  return std::span(m_actions).subspan(std::exchange(read, m_actions.size()));
}

}  // namespace Viza
