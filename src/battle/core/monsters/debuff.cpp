#include "battle/core/monsters/debuff.h"

#include "battle/core/battle.h"

namespace Viza {

Player& Debuff::Applier(const Monster& monster) const {
  return appliedByOther ? *monster.player->other : *monster.player;
}

void SlowDebuff::ApplyDebuff(Monster& monster) { monster.debuffSlowEffect += GetSlowEffect(monster); }

void HoldingDebuff::ApplyDebuff(Monster& monster) {
  if (!active || !monster.IsAlive()) return;
  const Battle& battle = monster.player->battle;
  const int now = battle.GSM->tick;
  if (!battle.IsMaster() || now < tickStart + battle.Ticks(Duration())) return Hold(monster);
  DebuffParameters over = *this;
  over.active = false;
  over.tickEnd = GetTickEnd(now);
  monster.ApplyDebuff(Applier(monster), trait, over, 1);
}

}  // namespace Viza
