#pragma once
#include <string_view>

#include "engine/device/web.h"
#include "rules/constants/online.h"

namespace Viza {

inline constexpr int kSessionIsOver = 401;  // its answer to a player whom it knows no more

/// A question to the service of rooms, leaderboards and clans, asked by the signed-in player.
WebRequest RoomServiceRequest(std::string_view path, std::string_view json,
                              float timeOut = Constants::sendWebRequestTimeout);

}  // namespace Viza
