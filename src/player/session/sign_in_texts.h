#pragma once
#include <string>
#include <string_view>

#include "player/session/play_fab_auth_service.h"

namespace Viza {

/// The provider's name as the player knows it.
std::string GetLinkTarget(Authtypes provider);

/// Why a sign-in or a link failed, in the player's language.
std::string_view TextOf(AccountErrorCode error);
/// The same for the reason of OnLinkFailed, which begins with the name of a code.
std::string_view TextOfLinkError(std::string_view reason);

}  // namespace Viza
