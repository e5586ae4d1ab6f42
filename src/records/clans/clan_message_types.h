#pragma once
#include "engine/describe.h"

// The types of the messages in a clan's chat. The client shows or executes a message by its type; the server
// checks whether the player may send it.

namespace Viza {

DEFINE_ENUM(ClanMessageTypes, Member, MemberEmoji, System, Contents, Boast)
DEFINE_ENUM(CommandMessageTypes, None, Created, MemberJoined, MemberLeft, Kickedout, Deleted, Accepted,
            ChangedRole)

}  // namespace Viza
