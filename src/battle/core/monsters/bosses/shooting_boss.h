#pragma once
#include "battle/core/monsters/boss.h"

namespace Viza {

/// Shoots at random dice.
class ShootingBoss : public Boss {
 protected:
  ShootingBoss(const Kind& kind, const char* shot) : Boss(kind), m_shot(shot) {}
  void Act(Player& target) override;

 private:
  const char* m_shot;  // pool path of its shots
};

}  // namespace Viza
