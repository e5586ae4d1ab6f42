#pragma once
#include "records/functions/server_function.h"
#include "records/inbox.h"

namespace Viza::Functions {

struct InboxReply {
  std::optional<Inbox> inbox;
};
BOOST_DESCRIBE_STRUCT(InboxReply, (), (inbox))

PLAIN_CALL(UpdateInbox, InboxReply)

/// Marks one mail or all as read, and grants their rewards.
struct ReadInbox {
  MailReadType type{};
  std::string mailId;
  SERVER_CALL(ReadInbox, GrantedRewards, type, mailId)
};

}  // namespace Viza::Functions
