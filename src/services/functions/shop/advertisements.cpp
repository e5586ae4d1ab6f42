#include "records/functions/shop.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/advertisement_rewards.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

// Rewards for watching advertisements. The server gets no proof that the player has watched one, so each
// reward is limited.

namespace Viza::Functions {
namespace {

enum ErrorCode { NeedAdBuffType = 1, UnableActiveBuff = 2, InvalidAdCoinIndex = 11, UpdateIAAFailed = 100 };

Refused RefusedFor(ErrorCode code) {
  JsonObject details;
  details.Add("errorCode", std::int64_t{code});
  return Refused(std::move(details));
}

PlayerData_InAppAd ReadAds(const FunctionCall& call) {
  auto ads = call.account.Read<PlayerData_InAppAd>(PlayerDataKey::inAppAd);
  ads.ResetBuffActiveCount();
  ads.ResetAdProductCount();
  return ads;
}

void CountWatched(FunctionCall& call, const PlayerData_InAppAd& ads) {
  call.account.Write(PlayerDataKey::inAppAd, ads);
  call.account.CountProgress(ProgressType::AdWatched, 1);
}

ActiveAdBuff::Reply Handle(FunctionCall& call, const ActiveAdBuff& asked) {
  const auto type = ValueOf<AdBuffTypes>(asked.type);
  if (!type) throw RefusedFor(NeedAdBuffType);
  PlayerData_InAppAd ads = ReadAds(call);
  AdvertisementBuff& buff = ads.GetBuff(*type);
  if (!buff.Available(false)) throw RefusedFor(UnableActiveBuff);
  buff.LastActivateTimestamp = call.now;
  ++buff.ActivateCount;
  CountWatched(call, ads);
  return {{buff}};
}
REGISTER_SERVER_FUNCTION(ActiveAdBuff)

BuyAdCoins::Reply Handle(FunctionCall& call, const BuyAdCoins& asked) {
  const auto& packs = TitleData::instance().garage().misc.coinShopCoins;
  PlayerData_InAppAd ads = ReadAds(call);
  if (asked.index != 0 || packs.empty() || !ads.AvailableCoinAdvertisement())
    throw RefusedFor(InvalidAdCoinIndex);
  const int coins = Grant(call, {.type = RewardType::Coin, .amount = packs.front().coin}).coin;
  ads.BoughtAdCoin(call.now);
  CountWatched(call, ads);
  return {{.coinAdTimestamp = call.now, .adCoins = coins}};
}
REGISTER_SERVER_FUNCTION(BuyAdCoins)

PurchaseAdProduct::Reply Handle(FunctionCall& call, const PurchaseAdProduct& asked) {
  const AdvertisementProduct* product = TitleData::instance().garage().GetProduct(asked.id);
  PlayerData_InAppAd ads = ReadAds(call);
  if (!product || !ads.GetAdProductPurchaseInfo(asked.id).Available(*product))
    throw RefusedFor(UpdateIAAFailed);
  Grant(call, {.type = RewardOf(product->Type), .amount = product->Amount});
  ads.GetAdProductPurchaseInfo(asked.id).Purchased();
  CountWatched(call, ads);
  return {};
}
REGISTER_SERVER_FUNCTION(PurchaseAdProduct)

}  // namespace
}  // namespace Viza::Functions
