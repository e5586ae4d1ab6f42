#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/device/web.h"
#include "engine/routine.h"
#include "rules/constants/online.h"

namespace Viza {

inline constexpr int kSessionIsOver = 401;  // its answer to a player whom it knows no more

/// A question to the service of rooms, leaderboards and clans, asked by the signed-in player.
WebRequest RoomServiceRequest(std::string_view path, std::string_view json,
                              float timeOut = Constants::sendWebRequestTimeout);

/// Asks there for something that may be asked twice, until an answer comes or so many seconds are over.
Routine AskRoomService(std::string path, std::string json, float patience,
                       std::function<void(const WebReply&)> onEnd);

}  // namespace Viza
