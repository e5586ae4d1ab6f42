#pragma once
#include <map>
#include <span>
#include <string_view>
#include <vector>

#include "core/objects/lazy_singleton_loader.h"
#include "rules/towers/base_skill_data_asset.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The skills of the king towers, read from content/skills.json.
class SkillDataContainer : public LazySingletonLoader<SkillDataContainer> {
 public:
  struct KingWithSkill {
    Viza::KingTowerType KingTowerType{};
    std::vector<VimoSkill> Skills;
  };

  const std::map<VimoSkill, BaseSkillDataAsset>& SkillDictionary() const { return skillDictionary; }
  /// Null when the king has none.
  const std::vector<VimoSkill>* GetKingTowerSkill(KingTowerType king) const;
  /// The same for whoever shows them: empty also where nothing is known of skills.
  static std::span<const VimoSkill> SkillsOf(KingTowerType king);

  void Initialize() override;

 private:
  std::map<VimoSkill, BaseSkillDataAsset> skillDictionary;
  std::map<KingTowerType, std::vector<VimoSkill>> kingTowerToSkillMap;
  COMPONENT(SkillDataContainer, SingletonLoaderBase)
};
BOOST_DESCRIBE_STRUCT(SkillDataContainer::KingWithSkill, (), (KingTowerType, Skills))

}  // namespace Viza
