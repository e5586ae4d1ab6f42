#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Does more damage the more summon points its owner has.
class Capital : public NormalTowerBase {
  static constexpr UpgradeValue<float> kSPDamageRate{0.04f, 0.003f, 0.008f};

  TowerStats Stats() const override { return {1, 0, 0, 10, 10, 10}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::SPDamageRate, kSPDamageRate, Unit::Percent);
  }

  std::int64_t GetSPDamage(int powerUp) const {
    const int points = player ? player->SP() : 0;
    return static_cast<std::int64_t>(static_cast<float>(points) * ValueOf(kSPDamageRate, powerUp));
  }
  std::int64_t GetDamage(int powerUp) const override {
    return NormalTowerBase::GetDamage(powerUp) + GetSPDamage(powerUp);
  }
};
const TowerFactory::Registration<Capital> s_capital{VizaType::Capital};

}  // namespace
}  // namespace Viza
