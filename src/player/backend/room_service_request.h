#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/device/web.h"
#include "engine/routine.h"
#include "online/asking.h"
#include "rules/constants/online.h"

namespace Viza {

/// A question to the service of rooms, leaderboards and clans, asked by the signed-in player.
WebRequest RoomServiceRequest(std::string_view path, std::string_view json,
                              float timeOut = Constants::sendWebRequestTimeout);

/// Asks there for something that may be asked twice, until `take` has heard an answer or a refusal in what
/// has come, or the patience ends.
Routine AskRoomService(std::string path, std::string json, Patience patience,
                       std::function<Heard(const WebReply&)> take, OnHeard onEnd = {},
                       float timeOut = Constants::sendWebRequestTimeout);

/// Asks for what lets the player into the rooms. After some days they know him no more, and this signs him in
/// anew.
void RenewRoomIdentity(OnHeard onEnd = {});

}  // namespace Viza
