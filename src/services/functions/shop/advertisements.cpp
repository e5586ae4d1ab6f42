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

Refused MakeAdError(ErrorCode code) {
  JsonObject details;
  details.Add("errorCode", std::int64_t{code});
  return Refused(std::move(details));
}

PlayerData_InAppAd ReadAds(const FunctionCall& call) {
  auto ads = call.account.Read<PlayerData_InAppAd>(PlayerDataKey::inAppAd);
  ads.ResetBuffActiveCount();
  ads.ResetOldAdProductCounts();
  return ads;
}

void SaveWatchedAd(FunctionCall& call, const PlayerData_InAppAd& ads) {
  call.account.Write(PlayerDataKey::inAppAd, ads);
  call.account.AddProgress(ProgressType::AdWatched, 1);
}

ActiveAdBuff::Reply Handle(FunctionCall& call, const ActiveAdBuff& request) {
  const auto type = ValueOf<AdBuffTypes>(request.type);
  if (!type) throw MakeAdError(NeedAdBuffType);
  PlayerData_InAppAd ads = ReadAds(call);
  AdvertisementBuff& buff = ads.GetBuff(*type);
  if (!buff.Available(false)) throw MakeAdError(UnableActiveBuff);
  buff.LastActivateTimestamp = call.now;
  ++buff.ActivateCount;
  SaveWatchedAd(call, ads);
  return {{buff}};
}
REGISTER_SERVER_FUNCTION(ActiveAdBuff)

BuyAdCoins::Reply Handle(FunctionCall& call, const BuyAdCoins& request) {
  const auto& packs = TitleData::instance().garage().misc.coinShopCoins;
  PlayerData_InAppAd ads = ReadAds(call);
  if (request.index != 0 || packs.empty() || !ads.AvailableCoinAdvertisement())
    throw MakeAdError(InvalidAdCoinIndex);
  const int coins = Grant(call, {.type = RewardType::Coin, .amount = packs.front().coin}).coin;
  ads.BoughtAdCoin(call.now);
  SaveWatchedAd(call, ads);
  return {{.coinAdTimestamp = call.now, .adCoins = coins}};
}
REGISTER_SERVER_FUNCTION(BuyAdCoins)

PurchaseAdProduct::Reply Handle(FunctionCall& call, const PurchaseAdProduct& request) {
  const AdvertisementProduct* product = TitleData::instance().garage().GetProduct(request.id);
  PlayerData_InAppAd ads = ReadAds(call);
  if (!product || !ads.GetAdProductPurchaseInfo(request.id).Available(*product))
    throw MakeAdError(UpdateIAAFailed);
  Grant(call, {.type = GetRewardType(product->Type), .amount = product->Amount});
  ads.GetAdProductPurchaseInfo(request.id).Purchased();
  SaveWatchedAd(call, ads);
  return {};
}
REGISTER_SERVER_FUNCTION(PurchaseAdProduct)

}  // namespace
}  // namespace Viza::Functions
