#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/device/web.h"
#include "engine/routine.h"
#include "online/retry.h"
#include "rules/constants/online.h"

namespace Viza {

/// Creates a request of the signed-in player to the room service's HTTP interface.
WebRequest MakeRoomServiceRequest(std::string_view path, std::string_view json,
                                  float requestTimeoutSeconds = Constants::sendWebRequestTimeout);

/// Sends a request that may safely be repeated. Repeats it until `handleReply` returns Succeeded or Refused,
/// or until `retryPolicy` ends.
Routine CallRoomService(std::string path, std::string json, RetryPolicy retryPolicy,
                        std::function<RequestResult(const WebReply&)> handleReply, RequestCallback onEnd = {},
                        float requestTimeoutSeconds = Constants::sendWebRequestTimeout);

/// Requests a new token for the room service. If the player's session on the server has expired, this also
/// signs them in again.
void RenewRoomIdentity(RequestCallback onEnd = {});

}  // namespace Viza
