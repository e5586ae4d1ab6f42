#include <algorithm>

#include "player/badges/sealed_contents_manager.h"
#include "player/player_data.h"
#include "rules/time_helper.h"

namespace Viza {

template <class Deal>
static bool IsActive(const Deal& deal) {
  return !deal.purchased && deal.expiredAt > TimeHelper::NowTimestamp();
}

bool PlayerData::IsOncePackageActive() const {
  return specialDeal && std::ranges::any_of(specialDeal->oncePackageDeals, IsActive<OncePackageDeal>);
}
bool PlayerData::IsExtraDealActive() const {
  return specialDeal && std::ranges::any_of(specialDeal->extraDeals, IsActive<ExtraDeal>);
}
std::vector<TierPackageDeal> PlayerData::ActiveTierPackages() const {
  std::vector<TierPackageDeal> active;
  if (specialDeal)
    std::ranges::copy_if(specialDeal->tierPackageDeals, std::back_inserter(active),
                         IsActive<TierPackageDeal>);
  return active;
}

bool PlayerData::StarterPackageAvailable() const {
  return IsOncePackageActive() &&
         SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::StarterPack).Confirmed() &&
         specialDeal->oncePackageDeals.front().onceId == "starter";
}

bool PlayerData::IsPurchased(std::string_view shopId) const {
  return std::ranges::any_of(purchase.limited, [shopId](const PlayerData_PurchaseLimited& each) {
    return each.shopId == shopId && each.count > 0;
  });
}

}  // namespace Viza
