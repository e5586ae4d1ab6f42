#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"

// What the game and the room service's HTTP side say about the history of a clan's chat, as JSON.

namespace Viza {

/// A page of what has been said in the clan, the newest first to be asked for.
struct GetClanChatResponse {
  /// Where the next page begins. Without a clan there is none.
  struct PageKey {
    std::string registeredAt_user, clanId;
    BOOST_DESCRIBE_CLASS(PageKey, (), (registeredAt_user, clanId), (), ())
  };
  struct RequestParam {  // "/getclanchat"
    std::string clanId;
    std::string registeredAt_user;  // Unix seconds: nothing older is wanted
    PageKey exclusiveStartKey;
    BOOST_DESCRIBE_CLASS(RequestParam, (), (clanId, registeredAt_user, exclusiveStartKey), (), ())
  };
  struct ClanChat {
    std::string ClanId, Body;       // the message as it was sent
    std::string RegisteredAt_user;  // grows with time
    BOOST_DESCRIBE_CLASS(ClanChat, (), (ClanId, Body, RegisteredAt_user), (), ())
  };
  struct DataField {
    std::vector<ClanChat> Data;
    PageKey ExclusiveStartKey;
    BOOST_DESCRIBE_CLASS(DataField, (), (Data, ExclusiveStartKey), (), ())
  };

  bool success = false;
  DataField data;
  BOOST_DESCRIBE_CLASS(GetClanChatResponse, (), (success, data), (), ())
};

}  // namespace Viza
