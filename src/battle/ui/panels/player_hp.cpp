#include "battle/ui/panels/player_hp.h"

#include <algorithm>

#include "rules/constants.h"

namespace Viza {

REGISTER_COMPONENT(PlayerHP);

void PlayerHP::OnFrame() {
  constexpr float kDrainedInAFrame = 0.01f;
  const Player* player = GetPlayer();
  if (!player) return;
  const float share = static_cast<float>(player->HP) / Constants::initialPlayerHP;
  if (hpBar->fillAmount > share) hpBar->fillAmount = std::max(share, hpBar->fillAmount - kDrainedInAFrame);
}

}  // namespace Viza
