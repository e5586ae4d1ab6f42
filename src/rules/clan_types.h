#pragma once
#include "engine/describe.h"

namespace Viza {

/// What a member may do in the clan; the server's role ids are these names.
DEFINE_ENUM(ClanRoles, admins, co_admins, members)

/// Who may join a clan: everybody, or whoever is accepted.
DEFINE_ENUM(ClanTypes, Public, PublicApply)

}  // namespace Viza
