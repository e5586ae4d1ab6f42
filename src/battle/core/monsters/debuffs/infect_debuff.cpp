#include "battle/core/battle.h"
#include "battle/core/towers/tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// A poison that damages the monster every second until it dies. The damage intentionally differs from what
/// the tower's panel shows.
struct InfectDebuff : Debuff {
  void ApplyDebuff(Monster& monster) override {
    const Battle& battle = monster.player->battle;
    if ((battle.GSM->tick - tickStart) % battle.ticksPerSecond != 0) return;
    const std::int64_t damage = std::int64_t{dotCount} * (25 + 5 * (classLevel - 1)) + 25 * (powerUp - 1);
    const auto hit = TowerBase::CriticalizeDamage(
        *monster.player, TowerBase::CalculateAttackBuffedDamage(damage, attackBuffRate));
    monster.Damage(hit.damage, monster.FxSpawnWorldPosition(), hit.isCritical, VizaType::Infect,
                   &GetApplyingSide(monster));
  }
};
const DebuffFactory::Registration<InfectDebuff> s_infectDebuff{DebuffTrait::Infect};

}  // namespace
}  // namespace Viza
