#include "battle/ui/towers/ui_king_tower_info.h"

#include "battle/core/towers/king_tower_base.h"
#include "battle/ui/towers/info_item.h"
#include "battle/ui/towers/skill_row.h"
#include "core/components/skill_data_container.h"
#include "engine/format.h"
#include "rules/towers/additional_type.h"
#include "rules/towers/skill_helper.h"
#include "texts/enum_texts.h"
#include "texts/stat_texts.h"
#include "texts/towers.h"

namespace Viza {

REGISTER_COMPONENT(UIKingTowerInfo);

void UIKingTowerInfo::Setup(KingTowerType type, int classLevel, bool canGrow) {
  gainColumnHeading->SetActive(canGrow);
  ShowAttack(classLevel, canGrow);
  ShowSkills(type, classLevel, canGrow);
}

void UIKingTowerInfo::ShowSkills(KingTowerType type, int classLevel, bool canGrow) {
  const auto skills = SkillDataContainer::SkillsOf(type);
  for (std::size_t i = 0; i < skillItems.size(); ++i) {
    const bool hasSkill = i < skills.size();
    skillItems[i]->Object().SetActive(hasSkill || i == 0);
    if (hasSkill) skillItems[i]->Show(skills[i], classLevel, true, canGrow);
  }
  if (skills.empty()) {
    skillItems[0]->SetupHasNoSkill();
    return detailItems[2]->Object().SetActive(false);
  }
  const BaseSkillDataAsset& skill = SkillDataContainer::instance()->SkillDictionary().at(skills.front());
  const float coolTime = SkillHelper::CaclulateSkillCoolTime(skill, classLevel);
  const auto seconds = [](float time) { return Format(Texts::secondText(), ToText(time)); };
  detailItems[2]->Object().SetActive(coolTime > 0);
  detailItems[2]->SetItem("stat/cooldown", Texts::vizaInfoAdditionals[AdditionalType::Cooldown],
                          seconds(coolTime), canGrow ? seconds(-skill.ClassLevelPerCoolTime) : "");
}

void UIKingTowerInfo::ShowAttack(int classLevel, bool canGrow) {
  using Common::Unit;
  KingTowerBase king;  // the attack is the same for all kings
  king.classLevel = classLevel;
  const TowerStats stats = king.Stats();
  const auto gain = [&](auto step, Unit unit) {
    return canGrow ? VizaHelper::GetText(static_cast<float>(step), unit, true) : std::string();
  };
  detailItems[0]->SetItem("stat/attack_damage", Texts::vizaInfoBasicDamage(),
                          ToText(king.GetDefaultDamage(), "N0"), gain(stats.ClassLevelDamage, Unit::Integer));
  detailItems[1]->SetItem("stat/attack_speed", Texts::vizaInfoAttackSpeed(),
                          VizaHelper::GetText(king.GetCoolTime(1), Unit::FireInterval, false),
                          gain(stats.ClassLevelCoolTime, Unit::Float));
}

void UIKingTowerInfo::TriggerUpgradeEffect() {
  const TowerStats stats = KingTowerBase().Stats();
  const auto show = [this](std::size_t row, float gain, Common::Unit unit) {
    if (gain != 0) detailItems[row]->AddValueEffect(VizaHelper::GetText(gain, unit, true));
  };
  show(0, static_cast<float>(stats.ClassLevelDamage), Common::Unit::Integer);
  show(1, stats.ClassLevelCoolTime, Common::Unit::Float);
}

}  // namespace Viza
