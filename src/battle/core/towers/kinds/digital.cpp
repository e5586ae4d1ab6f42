#include "battle/core/towers/kinds/pattern_tower.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Strong while one, four or seven dice of its kind are on the board.
class Digital : public PatternTower<ConstantsDigitalFactor> {
 public:
  Digital() : PatternTower(Tuning().towers.digital) {}

 private:
  AdditionalStat AdditionalAlpha() const override {
    AdditionalStat splash = MakeStat(AdditionalType::SplashDamage, SplashDamage());
    splash.value = static_cast<float>(GetSplashDamage(GetVizaInfoPowerUp()));
    return splash;
  }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3,
             NormalTowerSkillType::BondOfSeven,
             {{tdFactor.nsbsf, Unit::Percent},
              {static_cast<float>(tdFactor.nsbsmml), Unit::Integer},
              {static_cast<float>(tdFactor.nsbscdc), Unit::Integer}}}};
  }
  double State() const override { return HasBonusCount() ? 1 : 0; }
  VizaLook Look() const override {
    return {.strong = HasBonusCount(),
            .skillActive = IsBondOfSevenCondtion(),
            .shownNumber = HasBonusCount() ? digitalCount : 0};
  }

  void OnVizaFieldUpdated() override {
    digitalCount = 0;
    if (!IsCreatedAndReady()) return;
    for (const VizaField::Slot& slot : player->VizaField.VizaSlots())
      digitalCount += FindSameTypeAt(slot.position) != nullptr;
  }
  bool HasBonusCount() const { return digitalCount == 1 || digitalCount == 4 || digitalCount == 7; }
  bool IsBondOfSevenCondtion() const {
    return HasSkill(NormalTowerSkillType::BondOfSeven) && HasBonusCount() &&
           digitalCount == tdFactor.nsbscdc && dotCount >= tdFactor.nsbsmml;
  }

  std::int64_t ApplyCountMultiplier(std::int64_t damage) const {
    if (!HasBonusCount()) return damage;
    damage *= digitalCount;
    if (!IsBondOfSevenCondtion()) return damage;
    return static_cast<std::int64_t>(tdFactor.nsbsf * static_cast<float>(damage));
  }
  std::int64_t GetDamage(int powerUp) const override {
    return ApplyCountMultiplier(NormalTowerBase::GetDamage(powerUp));
  }
  UpgradeValue<int> SplashDamage() const { return {tdFactor.bsd, tdFactor.clsd, tdFactor.pusd}; }
  std::int64_t GetSplashDamage(int powerUp) const {
    return ApplyCountMultiplier(BuffedDamageOf(SplashDamage(), powerUp));
  }
  float GetRealCoolTime(int powerUp) const override {
    return HasBonusCount() ? 1 / (1 + GetSpeedUpRate(powerUp)) : 1;
  }

  void Attack(Monster& target, int powerUp) override {
    NormalTowerBase::Attack(target, powerUp);
    if (HasBonusCount())
      AttackSplash(target, Constants::fireSplashRadius, Constants::fireSplashRadius, powerUp,
                   GetSplashDamage(powerUp));
  }

  int digitalCount = 0;  // number of ready Digital dice on the board; 0 if this one isn't ready
};
const TowerFactory::Registration<Digital> s_digital{VizaType::Digital};

}  // namespace
}  // namespace Viza
