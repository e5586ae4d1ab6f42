#pragma once
#include "records/player_profile.h"

namespace Viza {

/// The player's own profile, as others see it.
PlayerProfileData MyProfileData();

}  // namespace Viza
