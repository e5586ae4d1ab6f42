#pragma once
#include "engine/json.h"
#include "online/accounts/account_calls.h"
#include "online/conversation.h"

namespace Viza {

/// Returns a successful reply of the server with this data, which must be JSON.
inline std::string ReplyWith(const std::string& data) {
  return R"({"errorCode":0,"conversation":)" + std::to_string(kConversation) + R"(,"data":)" + data + "}";
}

/// Returns the server's reply to a sign-in, for tests that replace the server.
inline std::string LoginReply(const std::string& ticket = "ticket") {
  return ReplyWith(WriteJson(LoginResult{.PlayFabId = "A", .SessionTicket = ticket}));
}

}  // namespace Viza
