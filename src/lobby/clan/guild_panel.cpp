#include "lobby/clan/guild_panel.h"

namespace Viza {

REGISTER_COMPONENT(GuildPanel);

}  // namespace Viza
