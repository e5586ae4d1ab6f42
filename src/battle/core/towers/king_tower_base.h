#pragma once
#include "battle/core/towers/skill_caster.h"
#include "battle/core/towers/tower_base.h"

namespace Viza {

/// The king at the end of a path, who shoots and casts skills.
class KingTowerBase : public TowerBase, public ISkillCaster {
 public:
  TowerStats Stats() const override { return {0.45f, 0, 0, 20, 3, 15}; }
  int GetTowerPowerUp() const override;
  void Attack(Monster& target, int powerUp) override;
  float CannonAngle() const { return m_cannonAngle; }  // in degrees; 0 points up
  void ShowHitEffect() const;                          // called when the king loses hit points

  Player& CastPlayer() const override { return *player; }
  int CasterLevel() const override { return classLevel; }
  const TowerBase& CasterTower() const override { return *this; }
  void PlayCastingAnimation(const char* trigger) const override { PlayAnimation(trigger); }

  KingTowerType kingTowerType{};  // set this and `classLevel` before Init

 protected:
  void OnInit() override;
  void Fire(int pipIndex, Monster* monster, int powerUp) override;

 private:
  // The king's range without upgrades, measured along the path from its end
  static constexpr float fireRangeDistance = 1.5f;
  float m_cannonAngle = 0;
};

}  // namespace Viza
