#include "player/backend/in_app_ad_component.h"

#include "engine/json.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"

namespace Viza {

Routine InAppAdComponent::ActiveAdBuffAsync(AdBuffTypes type, std::function<void()> onCompleted,
                                            OnFailed onFailed) {
  JsonObject parameters;
  parameters.Add("type", std::string(NameOf(type)));
  co_await PlayFabCommunicator::RunCloudScriptAsync(
      "activeAdBuff", std::move(parameters), true,
      [=](const JsonObject& result) {
        AdvertisementBuff& buff = PlayerData::instance().inAppAd.GetBuff(type);
        const auto news = result.Get<AdvertisementBuff>("buffData");
        if (news.Type == type) buff = news;
        Run(onCompleted);
      },
      onFailed);
}

Routine InAppAdComponent::BuyAdCoins(int index, std::function<void(int)> onCompleted, OnFailed onFailed) {
  JsonObject parameters;
  parameters.Add("index", std::int64_t{index});
  co_await PlayFabCommunicator::RunCloudScriptAsync(
      "buyAdCoins", std::move(parameters), true,
      [=](const JsonObject& result) {
        PlayerData::instance().inAppAd.BoughtAdCoin(result.Get<int>("coinAdTimestamp"));
        Run(onCompleted, result.Get<int>("adCoins"));
      },
      onFailed);
}

Routine InAppAdComponent::PurchaseAdProduct(AdProductPurchaseInfo info, std::function<void()> onCompleted,
                                            OnFailed onFailed) {
  JsonObject parameters;
  parameters.Add("id", std::int64_t{info.Id});
  co_await PlayFabCommunicator::RunCloudScriptAsync(
      "purchaseAdProduct", std::move(parameters), true,
      [=](const JsonObject&) {
        PlayerData::instance().inAppAd.GetAdProductPurchaseInfo(info.Id).Purchased();
        Run(onCompleted);
      },
      onFailed);
}

}  // namespace Viza
