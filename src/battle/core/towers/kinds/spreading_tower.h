#pragma once
#include "battle/core/monsters/debuff.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// Gives a debuff to one monster after the other: it aims at the foremost that does not have it yet.
class SpreadingTower : public NormalTowerBase {
 protected:
  explicit SpreadingTower(DebuffTrait debuff) : m_debuff(debuff) {}
  Monster* SelectMonster() override;
  void Spread(Monster& target, int powerUp, int attackBuffRate) const;

 private:
  const DebuffTrait m_debuff;
};

}  // namespace Viza
