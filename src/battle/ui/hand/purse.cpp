#include "battle/ui/hand/purse.h"

#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(Purse);

void Purse::OnFrame() {
  const Player* player = GetPlayer();
  if (!player || player->SP() == m_shownSP) return;
  if (player->SP() > m_shownSP && m_shownSP >= 0) animator->Play("Gain");
  m_shownSP = player->SP();
  amount->text = ToText(m_shownSP, "N0");
}

}  // namespace Viza
