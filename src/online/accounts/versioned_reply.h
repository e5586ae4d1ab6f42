#pragma once
#include "online/accounts/account_calls.h"

namespace Viza {

/// A reply of the account service with the server's protocol version (protocol_version.h). It is 0 for old
/// servers that don't send it.
struct VersionedReply : AccountReply {
  std::int32_t conversation = 0;
};
BOOST_DESCRIBE_STRUCT(VersionedReply, (AccountReply), (conversation))

}  // namespace Viza
