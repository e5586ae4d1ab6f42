#include "battle/core/towers/kinds/pattern_tower.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots faster and does more damage the more other Circuits are connected to it.
class Circuit : public PatternTower<ConstantsCircuitFactor> {
 public:
  Circuit() : PatternTower(Tuning().towers.circuit) {}

 private:
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::AttackDamageIncreaseRatePerConnectedViza, DamageIncreaseRate(),
                    Unit::Percent);
  }
  double State() const override { return countConnected; }
  VizaLook Look() const override {
    constexpr float SpeedMultiplier = 5, kMaxConnected = 14;
    if (countConnected == 0) return {};
    return {.strong = true,
            .shownNumber = countConnected + 1,
            .lightPhases = m_lightPhases,
            .blinkSpeed = 1 + static_cast<float>(countConnected) * SpeedMultiplier / kMaxConnected,
            .hasHorizontalLine = FindSameTypeAt(RightNeighbour()) != nullptr,
            .hasVerticalLine = FindSameTypeAt(LowerNeighbour()) != nullptr};
  }

  void OnInit() override {
    for (float& light : m_lightPhases) light = static_cast<float>(RandomNumberGen::NextDouble());
  }
  void OnVizaFieldUpdated() override {
    const auto areConnected = [](const NormalTowerBase&, const NormalTowerBase&) { return true; };
    countConnected = IsCreatedAndReady() ? CountConnected(areConnected) : 0;
  }

  std::int64_t GetDamage(int powerUp) const override {
    const std::int64_t damage = PatternTower::GetDamage(powerUp);
    return damage + static_cast<std::int64_t>(GetDamageIncreaseRate(powerUp) *
                                              static_cast<float>(damage * countConnected));
  }
  float GetRealCoolTime(int powerUp) const override {
    return 1 / (GetSpeedUpRate(powerUp) * static_cast<float>(countConnected) + 1);
  }

  int countConnected = 0;
  std::array<float, 9> m_lightPhases{};
};
const TowerFactory::Registration<Circuit> s_circuit{VizaType::Circuit};

}  // namespace
}  // namespace Viza
