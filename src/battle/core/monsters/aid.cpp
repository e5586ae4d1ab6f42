#include "battle/core/monsters/aid.h"

#include "battle/core/battle.h"

namespace Viza {

void Aid::StandIn(Player& side) {
  m_side = &side;
  side.Support.push_back(this);
  active = true;
  remainedSec = 0;
}
void Aid::OnReturnToPool() {
  active = false;
  if (m_side) std::erase(std::exchange(m_side, nullptr)->Support, this);
}

bool Aid::HasActedBefore() const { return GetBattle().GSM->tick <= 1; }
void Aid::Finish() {
  active = false;
  remainedSec = 0;
  m_endTick = GetBattle().GSM->tick + GetBattle().Ticks(2);
}
void Aid::WaitForEnd() {
  if (GetBattle().GSM->tick >= m_endTick && GetBattle().IsMaster()) GetBattle().Destroy(*this);
}

void Aid::PlaySound(const char* name, float volume) const {
  GetBattle().Show({.kind = Cue::Sound, .name = name, .size = volume});
}
void Aid::ShowEffect(const char* pool, Vec2 at) const {
  GetBattle().Show({.kind = Cue::Effect, .name = pool, .at = at});
}

}  // namespace Viza
