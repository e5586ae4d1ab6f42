#include "battle/ui/skills/ui_skill_cooltime.h"

#include <algorithm>
#include <cmath>

#include "core/objects/engine_extensions.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(UISkillCooltime);

void UISkillCooltime::SetCooltime(float end, float now, float cooltime) {
  const float share = std::clamp((end - now) / cooltime, 0.0f, 1.0f);
  cooltimeCover->fillAmount = share;
  const int seconds = static_cast<int>(std::ceil(cooltime / 1000 * share));
  if (cooltimeLabel && seconds != m_shownSeconds) cooltimeLabel->text = ToText(seconds, "N0");
  m_shownSeconds = seconds;
  m_isCoolingDown = true;
  DisableEffect();
}

void UISkillCooltime::SetNoCool() {
  if (!m_isCoolingDown) return;  // the flash and the sound start once, not every frame
  m_isCoolingDown = false;
  m_shownSeconds = -1;
  cooltimeCover->fillAmount = 0;
  if (!fxAvailableSkill) return;  // null for the other player
  cooltimeLabel->text = "";
  fxAvailableSkill->SetActive(true);
  PlaySound("KingSkillEnabled");
}

void UISkillCooltime::DisableEffect() { EngineExtensions::SetActiveSafetly(fxAvailableSkill, false); }

}  // namespace Viza
