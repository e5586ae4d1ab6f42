#pragma once
#include "engine/describe.h"

// What a message in a clan's chat is: the game shows and obeys it, and the services look whether it may be
// said.

namespace Viza {

DEFINE_ENUM(ClanMessageTypes, Member, MemberEmoji, System, Contents, Boast)
DEFINE_ENUM(CommandMessageTypes, None, Created, MemberJoined, MemberLeft, Kickedout, Deleted, Accepted,
            ChangedRole)

}  // namespace Viza
