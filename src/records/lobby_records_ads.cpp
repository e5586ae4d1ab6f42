/*
 * Applies daily limits to buffs, products and coins that are paid for with advertisements. Each
 * count belongs to the day of the timestamp stored beside it, so the availability checks treat a
 * count from an earlier day as used up by nothing, even before a reset has set it to 0.
 */
#include <algorithm>

#include "records/lobby_records.h"
#include "rules/constants/in_app_ad.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"

namespace Viza {

static bool WasOnEarlierDay(int timestamp) {
  return TimeHelper::GetDayDiffThan(timestamp, TimeHelper::NowTimestamp()) > 0;
}

bool AdvertisementBuff::Ongoing(bool passAdvertisement) const {
  const int now = TimeHelper::NowTimestamp();
  // The start is included and the end excluded. A start that lies in the future, for example after
  // the clock was set back, doesn't count as active.
  return passAdvertisement || (now >= LastActivateTimestamp &&
                               now < LastActivateTimestamp + Constants::InAppAd::BuffDurationSeconds);
}

bool AdvertisementBuff::Available(bool passAdvertisement) const {
  // A running buff can't be activated again, even if activations are left for today.
  return !Ongoing(passAdvertisement) && (WasOnEarlierDay(LastActivateTimestamp) ||
                                         ActivateCount < Constants::InAppAd::LimitedBuffCountDaily);
}

void AdvertisementBuff::ResetActiveCount() {
  if (WasOnEarlierDay(LastActivateTimestamp)) ActivateCount = 0;
}

bool AdProductPurchaseInfo::Available(const AdvertisementProduct& product) const {
  return WasOnEarlierDay(PurchasedTimestamp) || Count < product.LimitCount;
}

void AdProductPurchaseInfo::Purchased() {
  // Must come before the new timestamp is stored, because it compares the old one with today. A
  // count of 3 from yesterday thus becomes 0 and then 1.
  ResetCount();
  ++Count;
  PurchasedTimestamp = TimeHelper::NowTimestamp();
}

void AdProductPurchaseInfo::ResetCount() {
  if (WasOnEarlierDay(PurchasedTimestamp)) Count = 0;
}

void PlayerData_InAppAd::ResetBuffActiveCount() {
  for (AdvertisementBuff& buff : adBuff) buff.ResetActiveCount();
}

void PlayerData_InAppAd::ResetOldAdProductCounts() {
  for (AdProductPurchaseInfo& info : adStore) info.ResetCount();
}

AdvertisementBuff& PlayerData_InAppAd::GetBuff(AdBuffTypes type) {
  const auto buff = std::ranges::find(adBuff, type, &AdvertisementBuff::Type);
  // The reference points into the vector, so adding another buff later can invalidate it.
  return buff != adBuff.end() ? *buff : adBuff.emplace_back(AdvertisementBuff{.Type = type});
}

AdProductPurchaseInfo& PlayerData_InAppAd::GetAdProductPurchaseInfo(int id) {
  const auto info = std::ranges::find(adStore, id, &AdProductPurchaseInfo::Id);
  return info != adStore.end() ? *info : adStore.emplace_back(AdProductPurchaseInfo{.Id = id});
}

bool PlayerData_InAppAd::AvailableCoinAdvertisement() const { return WasOnEarlierDay(coinAdTimestamp); }

/// Returns whether any product can still be bought today. Products without an entry in `adStore` have never
/// been bought.
bool PlayerData_InAppAd::ExistRemainedAdProduct() const {
  return std::ranges::any_of(
      TitleData::instance().garage().adProducts, [this](const AdvertisementProduct& product) {
        // Searches directly because GetAdProductPurchaseInfo would add missing entries, which a
        // const method can't do.
        const auto info = std::ranges::find(adStore, product.Id, &AdProductPurchaseInfo::Id);
        return info == adStore.end() || info->Available(product);
      });
}

}  // namespace Viza
