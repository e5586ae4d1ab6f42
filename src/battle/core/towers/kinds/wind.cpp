#include "battle/core/player.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots fast, without any special effect.
class Wind : public NormalTowerBase {
  TowerStats Stats() const override { return {0.6f, -0.005f, -0.01f, 30, 5, 50}; }
  void PlayAttackSound() override { PlaySound("ShotWind", player->IsPlayerSelf() ? 1 : 0.5f); }
};
const TowerFactory::Registration<Wind> s_wind{VizaType::Wind};

}  // namespace
}  // namespace Viza
