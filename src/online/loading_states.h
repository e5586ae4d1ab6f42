#pragma once
#include "engine/describe.h"

namespace Viza {

/// The steps from starting the game to being connected to the room service.
DEFINE_ENUM(LoadingStates, Initializing, VersionChecked, PlayFabLoginSuccess, RequestingPhotonToken,
            PhotonTokenAcquired, Connected, ConnectedToMaster, Disconnected)

}  // namespace Viza
