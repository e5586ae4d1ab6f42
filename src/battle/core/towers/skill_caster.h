#pragma once
#include <ranges>

#include "battle/core/towers/skill_impl.h"
#include "rules/towers/skill_helper.h"

namespace Viza {

class Player;
class TowerBase;

/// Who has skills and casts them. Both clients keep their state; the caster's tells when one was cast.
class ISkillCaster {
 public:
  virtual Player& CastPlayer() const = 0;
  virtual int CasterLevel() const = 0;
  /// Where it stands, and what its effects stick to.
  virtual const TowerBase& CasterTower() const = 0;
  virtual void PlayCastingAnimation(const char* trigger) const = 0;

  // ---- Which it has
  auto GetSkillsBySkillType(SkillCategory category) const {
    return OwnSkills |
           std::views::filter([=](const auto& skill) { return skill->data.SkillCategory == category; }) |
           std::views::transform([](const auto& skill) -> SkillImpl& { return *skill; });
  }
  auto GetPassiveSkills() const {
    return GetSkillsBySkillType(SkillCategory::Passive) | std::views::transform([](const SkillImpl& skill) {
             return SkillHelper::PassiveSkill{skill.data.SkillEffectType, skill.SkillValue};
           });
  }
  SkillImpl* GetFirstActiveSkill() const { return GetFirstSkill(SkillCategory::Active); }
  SkillImpl* GetFirstPassiveSkill() const { return GetFirstSkill(SkillCategory::Passive); }

  // ---- Casting
  /// From here on the first active skill loads. One that was cast then may still be at work.
  void InitSkillTimeStamp(int timestamp, bool wasCast = false);
  /// Before an own cast: its effect is over and it has loaded again.
  bool CanUseSkillCheckStrictly(const SkillImpl* skill, int castedTimestamp) const;
  bool CanUseFirstSkill(int castedTimestamp) const {
    return CanUseSkillCheckStrictly(GetFirstActiveSkill(), castedTimestamp);
  }
  /// False when it is still at work or loading. Five seconds are allowed for what the clients' clocks and
  /// rates differ in.
  bool TryCastSkill(SkillImpl* skill, int castedTimestamp);
  bool TryCastFirstSkill(int castedTimestamp) { return TryCastSkill(GetFirstActiveSkill(), castedTimestamp); }
  /// This client leads the battle now. What it has asked the last master for within so many milliseconds was
  /// cast for nobody, for only a master lets a skill work: it begins anew.
  void CastAgain(int unheardFor);
  /// Each step: ends what is over, and gives the dice what the others grant.
  void UpdateSkills();

  std::vector<std::unique_ptr<SkillImpl>> OwnSkills;
  std::vector<SkillImpl*> AppliedSkill;  // at work

 protected:
  ~ISkillCaster() = default;

 private:
  void Apply(SkillImpl& skill, int castedTimestamp);
  SkillImpl* GetFirstSkill(SkillCategory category) const;
  bool CanUseSkill(const SkillImpl* skill, int castedTimestamp, float allowedDelay) const;
  void FinishExpiredSkill();
};

}  // namespace Viza
