#pragma once
#include "battle/core/monsters/debuff.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// A die that gives monsters a debuff. It prefers the foremost monster that doesn't have the debuff yet.
class DebuffTower : public NormalTowerBase {
 protected:
  explicit DebuffTower(DebuffTrait debuff) : m_debuff(debuff) {}
  Monster* SelectMonster() override;
  void ApplyDebuffTo(Monster& target, int powerUp, int attackBuffRate) const;

 private:
  const DebuffTrait m_debuff;
};

}  // namespace Viza
