#pragma once
#include "records/player_profile.h"

namespace Viza {

/// Returns the signed-in player's own profile, as other players see it.
PlayerProfileData MyProfileData();

}  // namespace Viza
