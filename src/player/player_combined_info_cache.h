#pragma once
#include <string>
#include <string_view>

#include "online/accounts/account_calls.h"

namespace Viza {

/// The account service's last reply about the player. PlayerData is filled from it.
struct PlayerCombinedInfoCache {
  UserDataMap UserData;
  OrderedMap<std::string, int> UserVirtualCurrency;

  /// If a key exists in both, the record that only the server can write wins over the client's.
  void Update(CombinedInfoPayload payload);
  int GetCurrency(std::string_view code) const;
};

}  // namespace Viza
