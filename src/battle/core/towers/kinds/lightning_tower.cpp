#include "battle/core/towers/kinds/lightning_tower.h"

#include "battle/core/battle.h"

namespace Viza {

void LightningTower::Fire(int pipIndex, Monster* monster, int powerUp) {
  if (!monster) return;
  PlayAnimation("dotLightning", pipIndex);
  if (IsSilenced()) return;
  constexpr float kFieldSize = 0.5f;
  ShowEffect(m_effectNames.field, monster->Position(), kFieldSize);
  const auto show = [this](const char* name, Vec2 from, const Monster& struck) {
    GetBattle().Show({.kind = Cue::Effect,
                      .name = name,
                      .at = from,
                      .to = struck.Position(),
                      .volumeOrScale = m_effectScale,
                      .shownOn = &struck});
  };
  Vec2 from = centre + FirePosition(pipIndex);
  int nextIndex = 0;
  for (Monster* next :
       player->MonsterManager.MonsterAndFollowers(*monster) | std::views::take(MaxTargets())) {
    const int current = nextIndex++;
    if (!next->IsActive() || !next->IsAlive()) continue;  // skipped monsters still count
    show(m_effectNames.spark, next->Position(), *next);
    show(m_effectNames.bolt, std::exchange(from, next->Position()), *next);
    StrikeTarget(*next, current, powerUp);
  }
  PlaySound(player->IsPlayerSelf() ? "Electricity" : "OppElectricity");
}

}  // namespace Viza
