#pragma once
#include "engine/json.h"
#include "online/accounts/account_calls.h"
#include "online/conversation.h"

namespace Viza {

/// What services answer, with these data in JSON.
inline std::string ReplyWith(const std::string& data) {
  return R"({"errorCode":0,"conversation":)" + std::to_string(kConversation) + R"(,"data":)" + data + "}";
}

/// What services answer to whoever signs in, for tests that play them.
inline std::string LoginReply(const std::string& ticket = "ticket") {
  return ReplyWith(WriteJson(LoginResult{.PlayFabId = "A", .SessionTicket = ticket}));
}

}  // namespace Viza
