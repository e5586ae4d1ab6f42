#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Never shoots. After a long time it turns into a random die with a random number of pips. Low numbers are
/// more likely.
class Lucky : public NormalTowerBase {
  static constexpr UpgradeValue<float> kGrowthTime{50, -1, -3};

  TowerStats Stats() const override { return {}; }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::GrowthDuration, kGrowthTime, Unit::Seconds);
  }

  float GetGrowthTime() const { return ValueOf(kGrowthTime, GetTowerPowerUp()); }
  int GrowthTicks() const { return GetBattle().SecondsToTicks(GetGrowthTime()); }
  double State() const override {
    return GetGrowthTime() - GetBattle().secondsPerTick * static_cast<float>(ownTick);
  }
  VizaLook Look() const override { return {.ringProgress = PeriodProgress(0, GrowthTicks())}; }

  void Logic() override {
    if (ownTick >= GrowthTicks() && GetBattle().IsMaster() && GetBattle().GSM->IsTimeActiveState())
      player->VizaField.PlaceRandomViza(fieldPosition, RollPipCount(), VizaCreationType::Growth);
  }
  int RollPipCount() const {
    constexpr float kEqualProbability = 0.14285715f;
    const std::array luckyP{kEqualProbability + tdFactor.prob1, kEqualProbability + tdFactor.prob2,
                            kEqualProbability + tdFactor.prob3, kEqualProbability,
                            kEqualProbability - tdFactor.prob3, kEqualProbability - tdFactor.prob2,
                            kEqualProbability - tdFactor.prob1};
    double draw = RandomNumberGen::NextDouble();
    for (std::size_t i = 0; i < luckyP.size(); ++i)
      if ((draw -= double{luckyP[i]}) < 0) return static_cast<int>(i) + 1;
    return 1;
  }

  const ConstantsLuckyFactor& tdFactor = Tuning().towers.lucky;
};
const TowerFactory::Registration<Lucky> s_lucky{VizaType::Lucky};

}  // namespace
}  // namespace Viza
