#include "battle/core/monsters/monster.h"

namespace Viza {
namespace {

/// Increases the damage of every hit. The rate intentionally differs from what the tower's panel shows.
struct WeakenerDebuff : Debuff {
  void ApplyDebuff(Monster& monster) override {
    const float effectPerPip = 0.02f + 0.002f * static_cast<float>(classLevel - 1);
    monster.debuffWeakEffect +=
        0.05f * static_cast<float>(powerUp - 1) + effectPerPip * static_cast<float>(dotCount);
  }
};
const DebuffFactory::Registration<WeakenerDebuff> s_weakenerDebuff{DebuffTrait::Weakener};

}  // namespace
}  // namespace Viza
