#include "records/lobby_records.h"
#include "records/player_keys.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

// What the player gets for watching. No proof of it reaches the services, so each is limited by the day.

namespace Viza {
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

JsonObject Watched(FunctionCall& call, const PlayerData_InAppAd& ads, JsonObject result) {
  call.account.Write(PlayerDataKey::inAppAd, ads);
  call.account.CountProgress(ProgressType::AdWatched, 1);
  JsonObject reply;
  reply.Add("result", std::move(result));
  return reply;
}

struct BuffParameters {
  std::string type;
};
BOOST_DESCRIBE_STRUCT(BuffParameters, (), (type))

JsonObject ActivateBuff(FunctionCall& call, const BuffParameters& parameters) {
  const auto type = ValueOf<AdBuffTypes>(parameters.type);
  if (!type) throw RefusedFor(NeedAdBuffType);
  PlayerData_InAppAd ads = ReadAds(call);
  AdvertisementBuff& buff = ads.GetBuff(*type);
  if (!buff.Available(false)) throw RefusedFor(UnableActiveBuff);
  buff.LastActivateTimestamp = call.now;
  ++buff.ActivateCount;
  JsonObject result;
  result.Add("buffData", ToJson(buff));
  return Watched(call, ads, std::move(result));
}
SERVER_FUNCTION(activeAdBuff, ActivateBuff)

struct CoinParameters {
  int index = -1;  // of the pack; only the first is given
};
BOOST_DESCRIBE_STRUCT(CoinParameters, (), (index))

JsonObject GiveCoins(FunctionCall& call, const CoinParameters& parameters) {
  const auto& packs = TitleData::instance().garage().misc.coinShopCoins;
  PlayerData_InAppAd ads = ReadAds(call);
  if (parameters.index != 0 || packs.empty() || !ads.AvailableCoinAdvertisement())
    throw RefusedFor(InvalidAdCoinIndex);
  const int coins = Grant(call, {.type = RewardType::Coin, .amount = packs.front().coin}).coin;
  ads.BoughtAdCoin(call.now);
  JsonObject result;
  result.Add("coinAdTimestamp", std::int64_t{call.now});
  result.Add("adCoins", std::int64_t{coins});
  return Watched(call, ads, std::move(result));
}
SERVER_FUNCTION(buyAdCoins, GiveCoins)

RewardType RewardOf(AdProductTypes type) {
  if (type == AdProductTypes::QuorinTicket) return RewardType::CoopTicket;
  return ValueOf<RewardType>(NameOf(type)).value_or(RewardType::None);  // the others share their names
}

struct ProductParameters {
  int id = 0;
};
BOOST_DESCRIBE_STRUCT(ProductParameters, (), (id))

JsonObject GiveProduct(FunctionCall& call, const ProductParameters& parameters) {
  const AdvertisementProduct* product = TitleData::instance().garage().GetProduct(parameters.id);
  PlayerData_InAppAd ads = ReadAds(call);
  if (!product || !ads.GetAdProductPurchaseInfo(parameters.id).Available(*product))
    throw RefusedFor(UpdateIAAFailed);
  Grant(call, {.type = RewardOf(product->Type), .amount = product->Amount});
  ads.GetAdProductPurchaseInfo(parameters.id).Purchased();
  return Watched(call, ads, {});
}
SERVER_FUNCTION(purchaseAdProduct, GiveProduct)

}  // namespace
}  // namespace Viza
