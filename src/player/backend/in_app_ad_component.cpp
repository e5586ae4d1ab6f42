#include "player/backend/in_app_ad_component.h"

#include "player/backend/apply_rewards.h"
#include "player/backend/call_server_function.h"
#include "player/backend/cloud_script_error.h"
#include "player/player_data.h"
#include "records/functions/shop.h"
#include "rules/rewards/advertisement_rewards.h"
#include "rules/rewards/garage.h"
#include "rules/rewards/reward_amounts.h"
#include "rules/title_data.h"

namespace Viza {

Routine InAppAdComponent::ActiveAdBuffAsync(AdBuffTypes type, std::function<void()> onCompleted,
                                            OnFailed onFailed) {
  return CallTransactionAndWait(
      Functions::ActiveAdBuff{std::string(NameOf(type))},
      [type, onCompleted = std::move(onCompleted)](const auto& reply) {
        const AdvertisementBuff& newBuff = reply.result.buffData;
        if (newBuff.Type == type) PlayerData::instance().inAppAd.GetBuff(type) = newBuff;
        Run(onCompleted);
      },
      std::move(onFailed));
}

/// Adds a reward to the player's data, and passes it to `onEarned`. Creates the AddedResult for it, because
/// the replies contain none.
static void ApplyAdReward(RewardType type, int amount, const InAppAdComponent::OnEarned& onEarned) {
  AddedResult added{.type = type};
  if (const RewardAmountField* reward = FindRewardAmountField(type)) added.*reward->amount = amount;
  ApplyRewards({added});
  Run(onEarned, added);
}

Routine InAppAdComponent::BuyAdCoins(int index, OnEarned onCompleted, OnFailed onFailed) {
  return CallTransactionAndWait(
      Functions::BuyAdCoins{index},
      [onCompleted = std::move(onCompleted)](const auto& reply) {
        PlayerData::instance().inAppAd.BoughtAdCoin(reply.result.coinAdTimestamp);
        ApplyAdReward(RewardType::Coin, reply.result.adCoins, onCompleted);
      },
      std::move(onFailed));
}

Routine InAppAdComponent::PurchaseAdProduct(AdProductPurchaseInfo info, OnEarned onCompleted,
                                            OnFailed onFailed) {
  return CallTransactionAndWait(
      Functions::PurchaseAdProduct{info.Id},
      [info, onCompleted = std::move(onCompleted)](const auto&) {
        PlayerData::instance().inAppAd.GetAdProductPurchaseInfo(info.Id).Purchased();
        const AdvertisementProduct* product = TitleData::instance().garage().GetProduct(info.Id);
        ApplyAdReward(product ? GetRewardType(product->Type) : RewardType::None,
                      product ? product->Amount : 0, onCompleted);
      },
      std::move(onFailed));
}

}  // namespace Viza
