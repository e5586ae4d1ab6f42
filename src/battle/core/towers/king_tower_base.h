#pragma once
#include "battle/core/towers/skill_impl.h"
#include "battle/core/towers/tower_base.h"
#include "rules/towers/skill_helper.h"

namespace Viza {

/// Guards the end of a path and casts the king's skills. The three kings differ in these and in their looks.
class KingTowerBase : public TowerBase {
 public:
  TowerStats Stats() const override { return {0.45f, 0, 0, 20, 3, 15}; }
  int GetTowerPowerUp() const override;
  void Attack(Monster& target, int powerUp, Vec2 position) override;
  /// Where its shots leave the cannon, which turns to every monster that it sees.
  Vec2 FirePosition() const;
  float CannonAngle() const { return m_cannonAngle; }  // degrees, 0 is up
  void ShowHitEffect() const;                          // a monster got through

  // ---- Its skills. Both clients keep their state; the caster's tells when one was cast.
  SkillImpl* GetFirstActiveSkill() const { return GetFirstSkill(SkillCategory::Active); }
  SkillImpl* GetFirstPassiveSkill() const { return GetFirstSkill(SkillCategory::Passive); }
  /// From here on the first active skill loads.
  void InitSkillTimeStamp(int timestamp);
  /// Before an own cast: its effect is over and it has loaded again.
  bool CanUseFirstSkill(int castedTimestamp) const;
  /// False when it is still at work or loading. Five seconds are allowed for what the clients' clocks and
  /// rates differ in.
  bool TryCastFirstSkill(int castedTimestamp);
  void UpdateSkills();
  std::vector<SkillHelper::PassiveSkill> PassiveSkills() const;

  KingTowerType kingTowerType{};  // set it and the class level before Init
  std::vector<std::unique_ptr<SkillImpl>> OwnSkills;
  std::vector<SkillImpl*> AppliedSkill;  // at work

 protected:
  void OnInit() override;
  void Fire(int point, Monster* monster, int powerUp) override;

 private:
  SkillImpl* GetFirstSkill(SkillCategory category) const;
  bool CanUseSkill(const SkillImpl* skill, int castedTimestamp, float allowedDelay) const;
  void FinishExpiredSkill();
  static constexpr float fireRangeDistance = 1.5f;  // from the end of the path
  float m_cannonAngle = 0;
};

}  // namespace Viza
