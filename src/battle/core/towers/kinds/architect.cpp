#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Repairs itself for a while. After that, dragging it onto a die with equal pips replaces that die by
/// another kind and earns summon points. Then the repair begins again.
class Architect : public NormalTowerBase {
  enum Phase { REPAIRING_PHASE, READY_PHASE };

  TowerStats Stats() const override {
    return {tdFactor.bc, tdFactor.clc, tdFactor.puc, tdFactor.bd, tdFactor.cld, tdFactor.pud};
  }
  UpgradeValue<float> RepairTime() const { return {tdFactor.bct, tdFactor.clct, tdFactor.puct}; }
  UpgradeValue<int> SPGain() const { return {tdFactor.bgsp, tdFactor.clgsp, tdFactor.pugsp}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::Cooldown, RepairTime(), Unit::Seconds);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::SPGain, SPGain(), Unit::Integer);
  }
  TowerDotType GetTowerDotType() const override {
    return phase == REPAIRING_PHASE ? TowerDotType::Center : TowerDotType::Normal;
  }
  VizaLook Look() const override {
    const bool isReady = phase == READY_PHASE;
    return {.imageIndex = phase,
            .strong = isReady,
            .ringProgress = isReady ? VizaLook::kNoRing : PeriodProgress(lastRepairTick, RepairTicks()),
            .ringStepDegrees = 12,
            .rainbow = true};
  }

  // ---- Repairing; the master decides when it is over

  int RepairTicks() const { return GetBattle().SecondsToTicks(ValueOf(RepairTime(), GetTowerPowerUp())); }
  /// Begins the repair. Doesn't send the phase, because every Architect begins with REPAIRING_PHASE.
  void OnInit() override {
    ReduceTickToPeriod(RepairTicks());
    lastRepairTick = ownTick;
  }
  void PreReadyEffect() {
    lastRepairTick = ownTick;
    player->VizaField.SetVizaPhase(*this, READY_PHASE);
  }
  void LogicSelf() override {
    // In ticks. The repair ends this much earlier, because the other client receives the new phase with a
    // delay.
    constexpr int kLatencyTicks = 10;
    NormalTowerBase::LogicSelf();
    if (phase != REPAIRING_PHASE || ownTick < lastRepairTick + RepairTicks() - kLatencyTicks ||
        !GetBattle().IsMaster() || !GetBattle().GSM->IsTimeActiveState())
      return;
    PreReadyEffect();
  }

  // ---- Effect on other dice

  bool IsMergeableTo(const NormalTowerBase& target) const override { return IsBasicallyMergeableTo(target); }
  bool MergeTo(NormalTowerBase& target) override {
    if (phase == REPAIRING_PHASE)
      return !target.Transfusable() && NormalTowerBase::IsMergeableTo(target) &&
             NormalTowerBase::MergeTo(target);
    if (!IsMergeableTo(target)) return false;
    TargetTowerReArchitect(target);
    return true;
  }
  void TargetTowerReArchitect(const NormalTowerBase& target) {
    using enum VizaCreationType;
    player->VizaField.PlaceRandomViza(target.fieldPosition, target.dotCount,
                                      tdFactor.brk ? ArchitectBreak : ArchitectNoBreak, target.vizaType);
    const int points = ValueOf(SPGain(), GetTowerPowerUp());
    if (points > 0) {
      player->AddSPMine(points);
      if (player->IsPlayerSelf()) ShowSoulUpEffect(points, target.centre);
    }
    player->VizaField.PlaceNormalTower(fieldPosition, vizaType, dotCount, Default);
  }

  const ConstantsArchitectFactor& tdFactor = Tuning().towers.architect;
  int lastRepairTick = 0;
};
const TowerFactory::Registration<Architect> s_architect{VizaType::Architect};

}  // namespace
}  // namespace Viza
