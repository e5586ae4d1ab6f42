#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"

// The request and reply of the room service's HTTP API for the history of a clan's chat, as JSON.

namespace Viza {

/// A page of the clan's chat history. The first page has the newest messages.
struct GetClanChatResponse {
  /// Where the next page begins. `clanId` is empty if there are no more pages.
  struct PageKey {
    std::string registeredAt_user, clanId;
    BOOST_DESCRIBE_CLASS(PageKey, (), (registeredAt_user, clanId), (), ())
  };
  struct RequestParam {  // sent to "/getclanchat"
    std::string clanId;
    std::string registeredAt_user;  // the oldest wanted time, in Unix seconds; the server ignores it
    PageKey exclusiveStartKey;
    BOOST_DESCRIBE_CLASS(RequestParam, (), (clanId, registeredAt_user, exclusiveStartKey), (), ())
  };
  struct ClanChat {
    std::string ClanId, Body;       // Body: a ClanMessage as JSON
    std::string RegisteredAt_user;  // a sort key, which is higher for newer messages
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
