#include "battle/ui/skills/ui_skill_hover_item.h"

#include "battle/core/towers/skill_impl.h"
#include "engine/format.h"
#include "texts/enum_texts.h"

namespace Viza {

REGISTER_COMPONENT(UISkillHoverItem);

/// Colours a value that grows with the king's level.
static std::string HighlightIfGrowing(const std::string& value, float growth) {
  return growth == 0 ? value : Format("<color=#FFC02E>{0}</color>", value);
}

void UISkillHoverItem::SetupSkill(const SkillImpl& skill) {
  const Texts::SkillTextInfo texts = Texts::skillInfos[skill.data.Skill];
  skillNameText->text = texts.skillName;
  skillDescText->text = Format(
      texts.skillDesc, HighlightIfGrowing(ToText(skill.SkillDuration), skill.data.ClassLevelPerDuration),
      HighlightIfGrowing(ToText(skill.SkillValue, "N1"), skill.data.ClassLevelPerValue));
  Object().SetActive(true);
}

}  // namespace Viza
