#pragma once
#include <string>
#include <string_view>

#include "online/accounts/account_calls.h"

namespace Viza {

/// What the account service last told about the player: the source of every read of the player's data.
struct PlayerCombinedInfoCache {
  UserDataMap UserData;
  OrderedMap<std::string, int> UserVirtualCurrency;

  /// The server's own records win over those that the client writes.
  void Update(CombinedInfoPayload payload);
  int GetCurrency(std::string_view code) const;
};

}  // namespace Viza
