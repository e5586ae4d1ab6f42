#pragma once
#include "engine/describe.h"

// The types of the messages in a clan's chat. Each System message also has one of the CommandMessageTypes.

namespace Viza {

DEFINE_ENUM(ClanMessageTypes, Member, MemberEmoji, System, Contents, Boast)
DEFINE_ENUM(CommandMessageTypes, None, Created, MemberJoined, MemberLeft, Kickedout, Deleted, Accepted,
            ChangedRole)

}  // namespace Viza
