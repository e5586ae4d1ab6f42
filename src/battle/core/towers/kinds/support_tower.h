#pragma once
#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/battle.h"

namespace Viza {

/// A tower beside the path of a duel, not on the board.
class SupportTowerBase : public NormalTowerBase {
 public:
  void SetSupportSlot(int slot) {
    constexpr float kNowhere = -100;
    const bool isDuel = GetBattle().gameMode == GameMode::Battle;
    supportTowerDistancePos =
        isDuel ? static_cast<float>(2 * slot + 7) * Constants::unitTileLength : kNowhere;
  }

 protected:
  float supportTowerDistancePos = 0;  // along the path
};

/// Shoots small arrows at monsters while they pass it.
class STowerBasic : public SupportTowerBase {
 public:
  float GetSpeedUpRate(int powerUp) const { return ValueOf(kSpeedUpRate, powerUp); }
  float GetRealCoolTime(int powerUp) const override { return 1 / (1 + GetSpeedUpRate(powerUp)); }
  TowerStats Stats() const override { return {1, 0, 0, 8, 1, 5}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::AttackSpeedIncrease, kSpeedUpRate, Unit::Percent);
  }

 protected:
  void Fire(int pipIndex, Monster*, int powerUp) override {
    Monster* monster =
        FindLastAliveIn(player->MonsterManager.OrderedMonstersByDistance(), [this](const Monster& one) {
          return std::abs(one.distance - supportTowerDistancePos) < fireRangeDistance / 2;
        });
    if (!monster || IsSilenced()) return;
    BulletLogic arrow = AimAndCreateBullet(pipIndex, *monster, powerUp);
    arrow.look = "Bullet/SmallArrow";
    player->BulletManager.Fire(arrow);
  }

 private:
  static constexpr UpgradeValue<float> kSpeedUpRate{0.1f, 0.02f, 0.1f};
  static constexpr float fireRangeDistance = 1.5f;
};

}  // namespace Viza
