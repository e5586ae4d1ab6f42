#include "battle/core/towers/kinds/lightning_tower.h"

#include "battle/core/battle.h"

namespace Viza {

void LightningTower::Fire(int point, Monster* monster, int powerUp) {
  if (!monster) return;
  PlayAnimation("dotLightning", point);
  if (IsSilenced()) return;
  constexpr float kFieldSize = 0.5f;
  ShowEffect(m_looks.field, monster->Position(), kFieldSize);
  const auto show = [this](const char* name, Vec2 from, const Monster& struck) {
    GetBattle().Show({.kind = Cue::Effect,
                      .name = name,
                      .at = from,
                      .to = struck.Position(),
                      .size = m_looks.sparkSize,
                      .on = &struck});
  };
  Vec2 from = place + FirePosition(point);
  int link = 0;
  for (Monster* next : player->MonsterManager.MonstersFrom(*monster) | std::views::take(Links())) {
    const int current = link++;
    if (!next->IsActive() || !next->IsAlive()) continue;  // skipped monsters still use up a link
    show(m_looks.spark, next->Position(), *next);
    show(m_looks.bolt, std::exchange(from, next->Position()), *next);
    StrikeLink(*next, current, powerUp);
  }
  PlaySound(player->IsPlayerSelf() ? "Electricity" : "OppElectricity");
}

}  // namespace Viza
