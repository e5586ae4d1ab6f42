#include "battle/core/towers/kinds/pattern_tower.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Connects to a neighbouring Magnet if one of the two has an odd and the other an even number of pips, or if
/// IsNanoMagnet() is true for one of them. Each connected Magnet increases the damage. A Magnet that is
/// connected on all four sides also shoots faster, and its damage is multiplied.
class Magnet : public PatternTower<ConstantsMagnetFactor> {
 public:
  Magnet() : PatternTower(Tuning().towers.magnet) {}

 private:
  static constexpr int SPEED_UP_COUNT = 4;

  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::BaseAttackDamageIncrease, DamageIncreaseRate(), Unit::Percent);
  }
  std::vector<TowerSkill> TowerSkills() const override { return {{3, NormalTowerSkillType::NanoMagnet, {}}}; }
  VizaLook Look() const override {
    return {.imageIndex = dotCount % 2,
            .strong = surroundedCount == SPEED_UP_COUNT,
            .skillActive = IsNanoMagnet(*this),
            .shownNumber = connectedCount > 0 ? connectedCount + 1 : 0,
            .litLampCount = surroundedCount,
            .lampCount = SPEED_UP_COUNT,
            .hasHorizontalLine = IsMagnetConnected(RightNeighbour()),
            .hasVerticalLine = IsMagnetConnected(LowerNeighbour())};
  }

  /// Whether the magnet connects to all neighbouring Magnets, regardless of their pips.
  bool IsNanoMagnet(const NormalTowerBase& magnet) const {
    return magnet.HasSkill(NormalTowerSkillType::NanoMagnet) && magnet.dotCount == Constants::maxDotCount;
  }
  bool AreConnected(const NormalTowerBase& a, const NormalTowerBase& b) const {
    return a.dotCount % 2 != b.dotCount % 2 || IsNanoMagnet(a) || IsNanoMagnet(b);
  }
  bool IsMagnetConnected(FieldPosition at) const {
    const NormalTowerBase* other = FindSameTypeAt(at);
    return other && AreConnected(*this, *other);
  }
  void OnVizaFieldUpdated() override {
    const auto beside = fieldPosition.GetNSEW();
    surroundedCount = static_cast<int>(
        std::ranges::count_if(beside, [this](FieldPosition at) { return IsMagnetConnected(at); }));
    connectedCount = CountConnected([this](const auto& a, const auto& b) { return AreConnected(a, b); });
  }

  std::int64_t GetDamage(int powerUp) const override {
    const std::int64_t damage = PatternTower::GetDamage(powerUp);
    const float more =
        GetDamageIncreaseRate(powerUp) * static_cast<float>(damage) * static_cast<float>(connectedCount);
    return (damage + static_cast<std::int64_t>(more)) * dotCount *
           (surroundedCount == SPEED_UP_COUNT ? tdFactor.hm : 1);
  }
  float GetRealCoolTime(int powerUp) const override {
    return surroundedCount == SPEED_UP_COUNT ? 1 / (1 + GetSpeedUpRate(powerUp)) : 1;
  }

  int surroundedCount = 0;  // number of connected neighbours
  int connectedCount = 0;   // number of all Magnets connected to it, also through others
};
const TowerFactory::Registration<Magnet> s_magnet{VizaType::Magnet};

}  // namespace
}  // namespace Viza
