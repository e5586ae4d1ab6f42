#include "battle/ui/panels/player_hp.h"

#include <algorithm>
#include <utility>

#include "core/sound/play_sound.h"
#include "rules/constants/battle.h"
#include "rules/for_debug.h"

namespace Viza {

REGISTER_COMPONENT(PlayerHP);

void PlayerHP::OnDamaged() {
  if (!ForDebug::towerTestStartFromReady) animator->SetTrigger("Damaged");
}

void PlayerHP::OnFrame() {
  constexpr float kMaxChangePerFrame = 0.01f;
  const Player* player = GetPlayer();
  if (!player) return;
  const float share = static_cast<float>(player->HP) / Constants::initialPlayerHP;
  if (hpBar->fillAmount > share) hpBar->fillAmount = std::max(share, hpBar->fillAmount - kMaxChangePerFrame);
  const int before = std::exchange(prevHP, player->HP);
  if (before == prevHP) return;
  if (prevHP < before) PlaySound("HitPointLost", side == Owner::Player ? 1 : 0.4f);
  if (heartCount) heartCount->text = std::to_string(std::clamp(prevHP, 0, 9));
}

}  // namespace Viza
