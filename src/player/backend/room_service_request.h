#pragma once
#include <string_view>

#include "engine/device/web.h"
#include "rules/constants/online.h"

namespace Viza {

/// A question to the service of rooms, leaderboards and clans, asked by the signed-in player.
WebRequest RoomServiceRequest(std::string_view path, std::string_view json,
                              float timeOut = Constants::sendWebRequestTimeout);

}  // namespace Viza
