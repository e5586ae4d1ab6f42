#pragma once
#include "engine/json.h"
#include "online/accounts/numbered_reply.h"
#include "online/conversation.h"

namespace Viza {

/// What services answer to whoever signs in, for tests that play them.
inline std::string LoginReply(const std::string& ticket = "ticket") {
  const AccountReply reply{.data = ToJson(LoginResult{.PlayFabId = "A", .SessionTicket = ticket})};
  return WriteJson(NumberedReply{reply, kConversation});
}

}  // namespace Viza
