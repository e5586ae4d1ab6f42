#pragma once
#include "engine/describe.h"

namespace Viza {

/// The steps of connecting to the server, in order. Disconnected follows when the connection to the room
/// service fails or ends.
DEFINE_ENUM(LoadingStates, Initializing, VersionChecked, PlayFabLoginSuccess, RequestingPhotonToken,
            PhotonTokenAcquired, Connected, ConnectedToMaster, Disconnected)

}  // namespace Viza
