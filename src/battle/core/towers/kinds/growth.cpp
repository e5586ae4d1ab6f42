#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/board.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Turns into a random die after some time, usually with one more pip.
class Growth : public NormalTowerBase {
  static constexpr float rapidGrowthProbability = 0.2f, unlimitedGrowthProbability = 0.2f;
  static constexpr float sameTowerProbability = 0.8f;
  static constexpr UpgradeValue<float> kGrowthTime{15, -1, 0};

  TowerStats Stats() const override { return {1.5f, 0, 0, 10, 10, 10}; }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::GrowthDuration, kGrowthTime, Unit::Seconds);
  }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3, NormalTowerSkillType::RapidGrowth, {{rapidGrowthProbability, Unit::Percent}}},
            {5, NormalTowerSkillType::UnlimitedGrowth, {{unlimitedGrowthProbability, Unit::Percent}}}};
  }

  bool HasAllPips() const { return dotCount >= Constants::maxDotCount; }
  bool CanGrow() const { return !HasAllPips() || HasSkill(NormalTowerSkillType::UnlimitedGrowth); }
  float GetGrowthTime() const { return ValueOf(kGrowthTime, 1); }
  int GrowthTicks() const { return GetBattle().SecondsToTicks(GetGrowthTime()); }
  double State() const override {
    return HasAllPips() ? 0 : GetGrowthTime() - GetBattle().secondsPerTick * static_cast<float>(ownTick);
  }
  VizaLook Look() const override {
    return {.ringProgress = CanGrow() ? PeriodProgress(0, GrowthTicks()) : 0};
  }

  void LogicSelf() override {
    NormalTowerBase::LogicSelf();
    if (ownTick < GrowthTicks() || !CanGrow() || !GetBattle().IsMaster() ||
        !GetBattle().GSM->IsTimeActiveState())
      return;
    const bool isRapid = RollSkill(NormalTowerSkillType::RapidGrowth, rapidGrowthProbability);
    if (isRapid) player->PlayTowerSkillFx(fieldPosition, NormalTowerSkillType::RapidGrowth);
    GrowthByClock(isRapid ? 2 : 1);
    if (HasAllPips()) player->PlayTowerSkillFx(fieldPosition, NormalTowerSkillType::UnlimitedGrowth);
  }
  /// Replaces the die by a random one with up to `count` more pips. A die that already has seven pips usually
  /// keeps its kind.
  void GrowthByClock(int count) {
    VizaField& field = player->VizaField;
    const int pips = std::min(dotCount + count, Constants::maxDotCount);
    if (HasAllPips() && RandomNumberGen::NextDouble() <= double{sameTowerProbability}) {
      field.PlaceNormalTower(fieldPosition, vizaType, pips, VizaCreationType::Growth);
    } else {
      field.PlaceRandomViza(fieldPosition, pips, VizaCreationType::Growth,
                            HasAllPips() ? vizaType : VizaType::None);
    }
  }
};
const TowerFactory::Registration<Growth> s_growth{VizaType::Growth};

}  // namespace
}  // namespace Viza
