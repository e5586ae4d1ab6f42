#include "popups/progression/normal_tower_skill_list_popup.h"

#include <algorithm>

#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/towers/skill_row.h"
#include "rules/towers/rarity_rule.h"
#include "texts/enum_texts.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {

REGISTER_COMPONENT(NormalTowerSkillListPopup);

void NormalTowerSkillListPopup::Setup(VizaType towerType, int classLevel) {
  titleText->text = Texts::GetVizaInfo(towerType).fullName;
  std::vector<TowerSkill> skills;
  if (const auto tower = VizaPool::GetVizaBase(towerType, 1)) skills = tower->TowerSkills();
  std::ranges::sort(skills, {}, &TowerSkill::classLevel);
  while (m_rows.size() < skills.size())
    m_rows.emplace_back(Instantiate(listItemTemplate.name, listItemParent.Get()).Get<SkillRow>());
  for (std::size_t i = 0; i < m_rows.size(); ++i) {
    m_rows[i]->Object().SetActive(i < skills.size());
    if (i < skills.size()) m_rows[i]->Show(skills[i], RarityRule::GetRarity(towerType), classLevel);
  }
}

}  // namespace Viza
