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
  const auto& ordered = player->MonsterManager.OrderedMonstersByDistance();
  const auto target = std::ranges::find(ordered, monster);
  const auto behind = target == ordered.end() ? 0 : static_cast<int>(target - ordered.begin()) + 1;
  Vec2 from = place + FirePosition(point);
  for (int link = 0; link < std::min(Links(), behind); ++link) {
    Monster& next = *target[-link];
    if (!next.IsActive() || !next.IsAlive()) continue;  // it still uses up its link
    show(m_looks.spark, next.Position(), next);
    show(m_looks.bolt, std::exchange(from, next.Position()), next);
    StrikeLink(next, link, powerUp);
  }
  PlaySound(player->IsPlayerSelf() ? "Electricity" : "OppElectricity");
}

}  // namespace Viza
