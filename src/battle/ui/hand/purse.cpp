#include "battle/ui/hand/purse.h"

#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(Purse);

void Purse::OnFrame() {
  const Player* player = GetPlayer();
  if (!player || player->SP() == m_shown) return;
  if (player->SP() > m_shown && m_shown >= 0) animator->Play("Gain");
  m_shown = player->SP();
  amount->text = ToText(m_shown, "N0");
}

}  // namespace Viza
