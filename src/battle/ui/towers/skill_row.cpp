#include "battle/ui/towers/skill_row.h"

#include "battle/core/towers/normal_tower_base.h"
#include "core/components/skill_data_container.h"
#include "core/images/picture_names.h"
#include "engine/format.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/skill_helper.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/stat_texts.h"
#include "texts/towers.h"

namespace Viza {

REGISTER_COMPONENT(SkillRow);

/// Replaces the placeholders [0], [1] … by the skill's numbers.
static std::string FillPlaceholders(std::string_view description,
                                    const TowerSkill::DescriptionValues& factors) {
  std::string text(description);
  for (std::size_t i = 0; i < factors.size(); ++i) {
    const std::string item = "[" + std::to_string(i) + "]";
    const std::string number = VizaHelper::GetText(factors[i].first, factors[i].second, false, true);
    for (std::size_t at = text.find(item); at != text.npos; at = text.find(item, at + number.size()))
      text.replace(at, item.size(), number);
  }
  return text;
}

void SkillRow::Show(const TowerSkill& skill, Rarity rarity, int classLevel) {
  skillIcon->sprite = PictureNames::InFolder("skill", skill.type);
  titleText->text = Texts::GetNormalTowerSkillTitle(skill.type);
  descText->text = FillPlaceholders(Texts::GetNormalTowerSkillDesc(skill.type), skill.descriptionValues);
  levelText->text = Format(Texts::classText(), RarityRule::GetVizaLevel(rarity, skill.classLevel));
  lockObject->SetActive(classLevel < skill.classLevel);
}

/// Returns the text colour of a skill category. It is readable on light and dark backgrounds.
static std::string_view CategoryColour(SkillCategory category) {
  return category == SkillCategory::Active ? "#E8383E" : "#3B7DD8";
}

/// Returns the number, followed by the gain in green if it should be shown, such as "5+0.2".
static std::string AppendGain(std::string number, float gain, bool canGrow) {
  if (canGrow && gain != 0) number += "<color=#0F8F66>+" + ToText(gain, "0.##") + "</color>";
  return number;
}

void SkillRow::Show(VimoSkill skill, int classLevel, bool showsEffectKind, bool canGrow) {
  const BaseSkillDataAsset& data = SkillDataContainer::instance()->SkillDictionary().at(skill);
  const Texts::SkillTextInfo texts = Texts::skillInfos[skill];
  skillIcon->sprite = PictureNames::InFolder("skill", skill);
  titleText->text = texts.skillName;
  descText->text = Format(texts.skillDesc,
                          AppendGain(ToText(SkillHelper::CaclulateSkillDuration(data, classLevel)),
                                     data.ClassLevelPerDuration, canGrow),
                          AppendGain(ToText(SkillHelper::CalculateSkillValue(data, classLevel), "N1"),
                                     data.ClassLevelPerValue, canGrow));
  std::string detail;
  if (showsEffectKind) {
    detail = Texts::skillEffectTypeToStringMap[data.SkillEffectType];
  } else if (const float coolTime = SkillHelper::CaclulateSkillCoolTime(data, classLevel); coolTime > 0) {
    detail = Format(Texts::secondText(), ToText(coolTime));
  }
  levelText->text = Format("<color={0}>[{1}]</color> {2}", CategoryColour(data.SkillCategory),
                           Texts::skillCategoryToStringMap[data.SkillCategory], detail);
  lockObject->SetActive(false);
  skillIcon->Object().SetActive(true);
  if (!effectIcon) return;
  effectIcon->Object().SetActive(data.SkillEffectType != SkillEffectType::None);
  effectIcon->sprite = PictureNames::InFolder("skill", data.SkillEffectType);
}

void SkillRow::SetupHasNoSkill() {
  titleText->text = levelText->text = "";
  descText->text = Texts::hasNoSkill();
  skillIcon->Object().SetActive(false);
  lockObject->SetActive(false);
  if (effectIcon) effectIcon->Object().SetActive(false);
}

}  // namespace Viza
