#include "battle/core/monsters/aid.h"

#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

void Aid::Activate(Player& side) {
  m_supportSide = &side;
  side.Support.push_back(this);
  active = true;
  remainedSec = 0;
}
void Aid::OnReturnToPool() {
  active = false;
  m_remoteTarget = nullptr;
  if (m_supportSide) std::erase(std::exchange(m_supportSide, nullptr)->Support, this);
}

/// Every aid replaces or removes its target. A die that is older than the aid's arrival hasn't been hit yet:
/// the aid arrived while this client was back in the room, but still loading the battle.
bool Aid::HasTakenEffectWhileAway(int millisecondsSinceArrival) const {
  const Battle& battle = GetBattle();
  if (millisecondsSinceArrival < battle.MillisecondsSince(battle.StartedAt())) return false;
  const NormalTowerBase* viza = TargetSide().VizaField.GetNormalTowerFromSlot(dstPos);
  return !viza || battle.MillisecondsSince(viza->creationServerTimestamp) <= millisecondsSinceArrival;
}
void Aid::Finish() {
  active = false;
  remainedSec = 0;
  m_removalTick = GetBattle().GSM->tick + GetBattle().SecondsToTicks(2);
}
void Aid::UpdateAfterFinish() {
  // Extra seconds to wait for the other client, which may have lost its connection
  constexpr float kExtraWaitSeconds = 10;
  const Battle& battle = GetBattle();
  if (m_remoteTarget && TargetSide().VizaField.GetNormalTowerFromSlot(dstPos) != m_remoteTarget.Get())
    m_remoteTarget = nullptr;
  if (m_remoteTarget && TargetSide().HasAuthority()) Arrived();
  const int end = m_removalTick + (m_remoteTarget ? battle.SecondsToTicks(kExtraWaitSeconds) : 0);
  if (battle.GSM->tick >= end && battle.IsMaster()) GetBattle().Destroy(*this);
}

NormalTowerBase* Aid::FindLocalTarget() const {
  Player& target = TargetSide();
  return target.HasAuthority() ? target.VizaField.GetNormalTowerFromSlot(dstPos) : nullptr;
}
void Aid::UpdateRemoteTarget() {
  Player& target = TargetSide();
  m_remoteTarget = target.HasAuthority() ? nullptr : target.VizaField.GetNormalTowerFromSlot(dstPos);
}

void Aid::PlaySound(const char* name, float volume) const {
  GetBattle().Show({.kind = Cue::Sound, .name = name, .volumeOrScale = volume});
}
void Aid::ShowEffect(const char* pool, Vec2 at) const {
  GetBattle().Show({.kind = Cue::Effect, .name = pool, .at = at});
}

}  // namespace Viza
