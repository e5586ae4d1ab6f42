#pragma once
#include <string>
#include <string_view>

#include "online/accounts/account_calls.h"

namespace Viza {

/// The account service's last reply about the player. PlayerData is filled from it.
struct PlayerCombinedInfoCache {
  UserDataMap UserData;
  OrderedMap<std::string, int> UserVirtualCurrency;

  /// Stores the payload. If a key exists in both UserReadOnlyData and UserData, keeps the read-only record,
  /// because clients can't write it.
  void Update(CombinedInfoPayload payload);
  int GetCurrency(std::string_view code) const;
};

}  // namespace Viza
