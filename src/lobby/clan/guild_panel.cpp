#include "lobby/clan/guild_panel.h"

#include "lobby/clan/clan_list.h"

namespace Viza {

REGISTER_COMPONENT(GuildPanel);

void GuildPanel::OnPanelChanged(bool isCurrent) {
  BasePanel::OnPanelChanged(isCurrent);
  if (isCurrent) clanList->Populate();
}

}  // namespace Viza
