#pragma once
#include "battle/core/monsters/boss.h"

namespace Viza {

/// Shoots at random dice.
class ShootingBoss : public Boss {
 protected:
  ShootingBoss(const Definition& definition, const char* shotPath) : Boss(definition), m_shotPath(shotPath) {}
  void Act(Player& target) override;

 private:
  const char* m_shotPath;  // pool path of its shots
};

}  // namespace Viza
