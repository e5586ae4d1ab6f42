#pragma once
#include <ranges>

#include "battle/core/towers/skill_impl.h"
#include "rules/towers/skill_helper.h"

namespace Viza {

class Player;
class TowerBase;

/// A tower with skills. Both clients track their state; the caster's client reports each cast.
class ISkillCaster {
 public:
  virtual Player& CastPlayer() const = 0;
  virtual int CasterLevel() const = 0;
  /// The tower at which the skill's effects are shown.
  virtual const TowerBase& CasterTower() const = 0;
  virtual void PlayCastingAnimation(const char* trigger) const = 0;

  // ---- The caster's skills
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
  /// Starts the recharging of the first active skill as if it had been cast at `timestamp`. Pass `wasCast` if
  /// it was really cast, because its effect may still last.
  void InitSkillTimeStamp(int timestamp, bool wasCast = false);
  /// Whether the skill's last effect is over and it has recharged. Unlike TryCastSkill, doesn't allow for
  /// differences between the clients' clocks.
  bool CanUseSkillCheckStrictly(const SkillImpl* skill, int castedTimestamp) const;
  bool CanUseFirstSkill(int castedTimestamp) const {
    return CanUseSkillCheckStrictly(GetFirstActiveSkill(), castedTimestamp);
  }
  /// Casts the skill. Returns false if it is null, still in effect or recharging. Allows five seconds for
  /// differences between the clients' clocks and recharge rates.
  bool TryCastSkill(SkillImpl* skill, int castedTimestamp);
  bool TryCastFirstSkill(int castedTimestamp) { return TryCastSkill(GetFirstActiveSkill(), castedTimestamp); }
  /// Casts the first active skill again if it was cast less than `maxAgeMilliseconds` milliseconds ago.
  /// Call this when this client becomes master: the former master had to apply the skill's effect, but may
  /// not have received the cast.
  void RecastUnconfirmedSkill(int maxAgeMilliseconds);
  /// Called in each step. Ends the skills whose time is over. On the master, also applies the slot buffs of
  /// the skills that are still in effect.
  void UpdateSkills();

  std::vector<std::unique_ptr<SkillImpl>> OwnSkills;
  std::vector<SkillImpl*> AppliedSkill;  // skills in effect

 protected:
  ~ISkillCaster() = default;

 private:
  void Apply(SkillImpl& skill, int castedTimestamp);
  SkillImpl* GetFirstSkill(SkillCategory category) const;
  bool CanUseSkill(const SkillImpl* skill, int castedTimestamp, float toleranceMilliseconds) const;
  void FinishExpiredSkill();
};

}  // namespace Viza
