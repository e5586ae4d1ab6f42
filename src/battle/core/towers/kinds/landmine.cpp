#include "battle/core/battle.h"
#include "battle/core/towers/kinds/installing_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Places landmines. With its skill, some of them are special ones.
class Landmine : public LayingTower {
  TowerStats Stats() const override { return {5, 0, -0.2f, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3,
             NormalTowerSkillType::LandmineEnhancement,
             {{tdFactor.nssp, Unit::Percent},
              {tdFactor.nssdf, Unit::Integer},
              {tdFactor.nssbdf, Unit::Integer}}}};
  }

  void PlaceObject(Vec2 offset, int powerUp) override {
    const float rate = PickPathFraction();
    const std::int64_t damage = GetDamage(powerUp);
    if (!RollSkill(NormalTowerSkillType::LandmineEnhancement, tdFactor.nssp))
      return Install(InstallationType::Landmine, rate, {offset.x, offset.y, 0.0f, damage});
    const auto specialDamage = static_cast<std::int64_t>(tdFactor.nssdf * static_cast<float>(damage));
    Install(InstallationType::SpecialLandmine, rate,
            {offset.x, offset.y, 0.0f, specialDamage, tdFactor.nssbdf});
    player->PlayTowerSkillFx(fieldPosition, NormalTowerSkillType::LandmineEnhancement);
  }

  const ConstantsLandmineFactor& tdFactor = Tuning().towers.landmine;
};
const TowerFactory::Registration<Landmine> s_landmine{VizaType::Landmine};

}  // namespace
}  // namespace Viza
