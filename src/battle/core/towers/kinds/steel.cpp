#include "battle/core/player.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Aims at the monster with the most hit points, and does more damage to bosses.
class Steel : public NormalTowerBase {
  static constexpr UpgradeValue<int> kBossDamage{22, 6, 22};

  TowerStats Stats() const override { return {1, 0, 0, 80, 15, 80}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::BossDamage, kBossDamage, Unit::Integer);
  }

  void OnInit() override { player->MonsterManager.EnableSortByHP(); }
  Monster* SelectMonster() override {
    return FindLastAliveIn(player->MonsterManager.OrderedMonstersByHP(), [](const Monster&) { return true; });
  }
  void Attack(Monster& target, int powerUp) override {
    if (target.monsterType != MonsterType::Boss) return NormalTowerBase::Attack(target, powerUp);
    const TowerStats stats = Stats();  // attack buffs don't apply here
    const int damage =
        GetUpgradeValue(stats.BaseDamage, stats.ClassLevelDamage, stats.PowerUpDamage, classLevel, powerUp);
    Strike(target, std::int64_t{ValueOf(kBossDamage, powerUp)} + damage);
  }
};
const TowerFactory::Registration<Steel> s_steel{VizaType::Steel};

}  // namespace
}  // namespace Viza
