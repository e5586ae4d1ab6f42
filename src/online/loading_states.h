#pragma once
#include "engine/describe.h"

namespace Viza {

/// How far the session has come on its way into the game.
DEFINE_ENUM(LoadingStates, Initializing, VersionChecked, PlayFabLoginSuccess, RequestingPhotonToken,
            PhotonTokenAcquired, Connected, ConnectedToMaster, Disconnected)

}  // namespace Viza
