#include "battle/core/monsters/debuff.h"

#include "battle/core/battle.h"

namespace Viza {

Player& Debuff::GetApplyingSide(const Monster& monster) const {
  return appliedByOtherSide ? *monster.player->other : *monster.player;
}

void SlowDebuff::ApplyDebuff(Monster& monster) { monster.debuffSlowEffect += GetSlowEffect(monster); }

void HoldingDebuff::ApplyDebuff(Monster& monster) {
  if (!active || !monster.IsAlive()) return;
  const Battle& battle = monster.player->battle;
  const int now = battle.GSM->tick;
  if (!battle.IsMaster() || now < tickStart + battle.SecondsToTicks(DurationSeconds())) return Hold(monster);
  DebuffParameters ended = *this;
  ended.active = false;
  ended.tickEnd = GetEndTickToStore(now);
  monster.ApplyDebuff(GetApplyingSide(monster), trait, ended, 1);
}

}  // namespace Viza
