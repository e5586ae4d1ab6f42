#pragma once
#include <string>
#include <string_view>

#include "player/session/play_fab_auth_service.h"

namespace Viza {

/// The provider's name, as displayed to the player.
std::string GetLinkTarget(Authtypes provider);

/// The message for the player after a failed sign-in or link.
std::string_view SignInErrorText(AccountErrorCode error);
/// The message for a `reason` that was passed to OnLinkFailed. The reason begins with the name of an
/// AccountErrorCode.
std::string_view LinkErrorText(std::string_view reason);

}  // namespace Viza
