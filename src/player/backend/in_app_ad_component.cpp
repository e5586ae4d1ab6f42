#include "player/backend/in_app_ad_component.h"

#include "player/backend/call.h"
#include "player/backend/cloud_script_error.h"
#include "player/player_data.h"
#include "records/functions/shop.h"

namespace Viza {

Routine InAppAdComponent::ActiveAdBuffAsync(AdBuffTypes type, std::function<void()> onCompleted,
                                            OnFailed onFailed) {
  return TradeAndWait(
      Functions::ActiveAdBuff{std::string(NameOf(type))},
      [type, onCompleted = std::move(onCompleted)](const auto& reply) {
        const AdvertisementBuff& news = reply.result.buffData;
        if (news.Type == type) PlayerData::instance().inAppAd.GetBuff(type) = news;
        Run(onCompleted);
      },
      std::move(onFailed));
}

Routine InAppAdComponent::BuyAdCoins(int index, std::function<void(int)> onCompleted, OnFailed onFailed) {
  return TradeAndWait(
      Functions::BuyAdCoins{index},
      [onCompleted = std::move(onCompleted)](const auto& reply) {
        PlayerData::instance().inAppAd.BoughtAdCoin(reply.result.coinAdTimestamp);
        Run(onCompleted, reply.result.adCoins);
      },
      std::move(onFailed));
}

Routine InAppAdComponent::PurchaseAdProduct(AdProductPurchaseInfo info, std::function<void()> onCompleted,
                                            OnFailed onFailed) {
  return TradeAndWait(
      Functions::PurchaseAdProduct{info.Id},
      [info, onCompleted = std::move(onCompleted)](const auto&) {
        PlayerData::instance().inAppAd.GetAdProductPurchaseInfo(info.Id).Purchased();
        Run(onCompleted);
      },
      std::move(onFailed));
}

}  // namespace Viza
