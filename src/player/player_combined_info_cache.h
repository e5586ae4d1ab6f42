#pragma once
#include <string>
#include <string_view>

#include "online/accounts/account_calls.h"

namespace Viza {

/// The player's records and balances as received from the account service. PlayerData is filled from them.
struct PlayerCombinedInfoCache {
  UserDataMap UserData;
  OrderedMap<std::string, int> UserVirtualCurrency;

  /// Stores the payload. If a key exists in both UserReadOnlyData and UserData, keeps the read-only record,
  /// because clients can't write it.
  void Update(CombinedInfoPayload payload);
  int GetCurrency(std::string_view code) const;
};

}  // namespace Viza
