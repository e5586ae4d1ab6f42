#include "player/player_combined_info_cache.h"

namespace Viza {

void PlayerCombinedInfoCache::Update(CombinedInfoPayload payload) {
  UserData = payload.UserReadOnlyData ? std::move(*payload.UserReadOnlyData) : UserDataMap();
  if (payload.UserData) {
    for (auto& [key, record] : *payload.UserData)
      if (!UserData.Contains(key)) UserData[key] = std::move(record);
  }
  UserVirtualCurrency = std::move(payload.UserVirtualCurrency).value_or(OrderedMap<std::string, int>());
}

int PlayerCombinedInfoCache::GetCurrency(std::string_view code) const {
  const int* amount = UserVirtualCurrency.Find(std::string(code));
  return amount ? *amount : 0;
}

}  // namespace Viza
