// Loads the shop's offers whenever the account is read, and requests current ones from the server if
// necessary.
#include <algorithm>

#include "engine/format.h"
#include "engine/log.h"
#include "player/backend/shop_component.h"
#include "player/player_data.h"
#include "player/player_data_getter.h"
#include "records/player_keys.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/time_helper.h"

namespace Viza {

constexpr std::size_t kDailyDealCount = 6;
constexpr std::size_t kLegendDealCount = 3;
constexpr std::size_t kEmoticonDealCount = 3;
constexpr int kSpecialDealMaxAgeSeconds = 600;  // after this time, the special deal is out of date

/// Loads a deal from the account's data into `stored`, unless `stored` is newer: a server function may have
/// returned it after the data was read. If `stored` is dated more than a minute in the future, it is replaced
/// anyway, because the server's clock may have been wrong. Smaller differences are normal, because offers
/// that follow each other quickly are dated slightly ahead.
template <class Deal>
static void LoadIfNewer(std::optional<Deal>& stored, const UserDataMap& data, std::string_view key) {
  if (!data.Contains(std::string(key))) return;
  auto read = PlayerDataGetter::GetSafely<Deal>(data, key);
  constexpr int kClockToleranceSeconds = 60;
  if (!stored || stored->updatedAt <= read.updatedAt ||
      stored->updatedAt > TimeHelper::NowTimestamp() + kClockToleranceSeconds)
    stored = std::move(read);
}

static void LogDeal(std::string_view name, int updatedAt, int next, int now) {
  Log(Format("{0}UpdatedAt: {1} ? {2}, now: {3}", name, updatedAt, next, now));
}

bool PlayerData_EmoticonDeal::NeedRefresh() const {
  return nextRefreshTimestamp < TimeHelper::NowTimestamp() || deals.size() < kEmoticonDealCount ||
         std::ranges::any_of(deals, EmoticonExtensions::IsBuiltin);
}

void PlayerData::UpdateDeal(const UserDataMap& data) {
  UpdateDailyDeal(data);
  UpdateFreeDiamondDeal(data);
  LoadIfNewer(hotDeal, data, PlayerDataKey::hotDeal);
  if (!hotDeal) ShopComponent::UpdateHotDeal();
  UpdateLegendDeal(data);
  UpdateSpecialDeal();
  emoticon_deal = PlayerDataGetter::GetSafely<PlayerData_EmoticonDeal>(data, PlayerDataKey::emoticon_deal);
  if (emoticon_deal.NeedRefresh()) ShopComponent::CheckEmoticonDeal();
}

void PlayerData::UpdateDailyDeal(const UserDataMap& data) {
  LoadIfNewer(dailyDeal, data, PlayerDataKey::dailyDeal);
  if (!dailyDeal) return ShopComponent::CheckDailyDeal();
  int& next = dailyDeal->nextRefreshTimestamp;
  if (next < 1) next = TimeHelper::ToTimestamp(TimeHelper::NextRefreshTime());
  const int now = TimeHelper::NowTimestamp();
  LogDeal("dailyDeal", dailyDeal->updatedAt, next, now);
  if (dailyDeal->deals.size() < kDailyDealCount || next < now) ShopComponent::CheckDailyDeal();
}

void PlayerData::UpdateFreeDiamondDeal(const UserDataMap& data) {
  LoadIfNewer(freeDiamondDeal, data, PlayerDataKey::freeDiamondDeal);
  if (!freeDiamondDeal) return ShopComponent::CheckFreeDiamondDeal();
  int& next = freeDiamondDeal->nextTimestamp;
  if (next < 1) next = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime());
  if (next < TimeHelper::NowTimestamp()) ShopComponent::CheckFreeDiamondDeal();
}

void PlayerData::UpdateLegendDeal(const UserDataMap& data) {
  LoadIfNewer(legend_deal, data, PlayerDataKey::legend_deal);
  if (!legend_deal) return ShopComponent::CheckLegendDeal();
  int& next = legend_deal->nextRefreshTimestamp;
  if (next < 1) next = TimeHelper::ToTimestamp(TimeHelper::NextRefreshTime());
  const int now = TimeHelper::NowTimestamp();
  LogDeal("legendDeal ", legend_deal->updatedAt, next, now);
  if (legend_deal->deals.size() < kLegendDealCount || next < now) ShopComponent::CheckLegendDeal();
}

void PlayerData::CheckSpecialDeal(const std::string& reason) {
  ShopComponent::CheckSpecialDeal({}, {}, reason);
}

void PlayerData::UpdateSpecialDeal() {
  if (!specialDeal) return CheckSpecialDeal("UpdateDeal2");
  if (IsTierPackageActive()) return;
  if (specialDeal->lastTier != TrophyRule::GetTier(player.battle_trophy) ||
      specialDeal->updatedAt < TimeHelper::NowTimestamp() - kSpecialDealMaxAgeSeconds)
    CheckSpecialDeal("UpdateDeal1");
}

}  // namespace Viza
