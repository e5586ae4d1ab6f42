#include "battle/core/player.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Each hit does random damage, from 1 up to the damage of a critical hit.
class Random : public NormalTowerBase {
  TowerStats Stats() const override { return {1.3f, -0.03f, 0, 9, 9, 99}; }

  void Attack(Monster& target, int powerUp) override {
    const std::int64_t percent = player->CriticalDamage + player->AddCriticalDamage;
    const float maxDamage = static_cast<float>(GetDamage(powerUp) * percent) / 100;
    constexpr float kLimit = 2'000'000'000;  // the random generator takes an int
    const int damage = 1 + RandomNumberGen::Next(static_cast<int>(std::clamp(maxDamage, 0.0f, kLimit)));
    Strike(target, {damage, false});
  }
};
const TowerFactory::Registration<Random> s_random{VizaType::Random};

}  // namespace
}  // namespace Viza
