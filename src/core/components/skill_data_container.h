#pragma once
#include <span>

#include "core/objects/lazy_singleton_loader.h"
#include "rules/towers/king_skills.h"

namespace Viza {

class SkillDataContainer : public LazySingletonLoader<SkillDataContainer> {
 public:
  const std::map<VimoSkill, BaseSkillDataAsset>& SkillDictionary() const { return KingSkills::All(); }
  /// Empty if the king has none.
  static std::span<const VimoSkill> SkillsOf(KingTowerType king) {
    const std::vector<VimoSkill>* skills = KingSkills::FindByKing(king);
    return skills ? std::span(*skills) : std::span<const VimoSkill>();
  }

 private:
  COMPONENT(SkillDataContainer, SingletonLoaderBase)
};

}  // namespace Viza
