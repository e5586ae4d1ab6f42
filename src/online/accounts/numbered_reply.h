#pragma once
#include "online/accounts/account_calls.h"

namespace Viza {

/// An answer of the accounts with the conversation that the services speak (conversation.h). Services from
/// before there were numbers name none.
struct NumberedReply : AccountReply {
  std::int32_t conversation = 0;
};
BOOST_DESCRIBE_STRUCT(NumberedReply, (AccountReply), (conversation))

}  // namespace Viza
