/*
 * Shows a skill's picture from the "skill" folder, and switches the image's object off for an
 * unused slot and on again for a skill.
 */
#include "widgets/cards/ui_deck_skill_icon.h"

#include "core/images/picture_names.h"

namespace Viza {

REGISTER_COMPONENT(UIDeckSkillIcon);

void UIDeckSkillIcon::SetIconImage(VimoSkill skill) {
  skillIconImage->sprite = PictureNames::InFolder("skill", skill);
  skillIconImage->Object().SetActive(true);
}

void UIDeckSkillIcon::SetUnused() { skillIconImage->Object().SetActive(false); }

}  // namespace Viza
