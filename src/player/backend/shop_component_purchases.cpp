// Purchases with the game's own currencies.
#include <algorithm>

#include "engine/log.h"
#include "player/backend/apply_rewards.h"
#include "player/backend/call_server_function.h"
#include "player/backend/shop_component.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "records/functions/deals.h"
#include "records/functions/shop.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"

namespace Viza {

static void Charge(const PriceAmount& price, Vec2 effectFrom) {
  if (const auto counter = ValueOf<AddAmountType>(NameOf(price.priceType)))
    PlayerCache::CounterUpdater{*counter}(-price.amount, effectFrom);
}

/// Buys something for which the server returns a single AddedResult. If the offer can be bought only once,
/// `markAsSold` does that.
template <class Function>
static void Buy(const Function& function, Vec2 effectFrom, ShopComponent::OnBought onBought,
                ErrorAction onError, std::function<void()> onFinished,
                std::function<void()> markAsSold = {}) {
  CallTransaction(
      function,
      [=, price = function.price, onBought = std::move(onBought)](const AddedResult& added) {
        Run(markAsSold);
        Charge(price, effectFrom);
        ApplyRewards({added});
        Run(onBought, added);
        PlayerData::instance().QuestFactorChanged.Raise(QuestType::All);
      },
      std::move(onError), std::move(onFinished));
}

void ShopComponent::BuyDailyDeal(int dailyDealId, const PriceAmount& price, Vec2 effectFrom,
                                 OnBought onBought, ErrorAction onError, Done onFinished) {
  const auto& deal = PlayerData::instance().dailyDeal;
  const int updatedAt = deal ? deal->updatedAt : 0;
  const auto markAsSold = [=] {
    auto& offers = PlayerData::instance().dailyDeal;
    if (offers && offers->updatedAt == updatedAt &&  // the offers are still those of the request
        static_cast<std::size_t>(dailyDealId) < offers->deals.size())
      offers->deals[static_cast<std::size_t>(dailyDealId)].collected = true;
  };
  Buy(Functions::BuyDailyDeal{updatedAt, dailyDealId, price}, effectFrom, std::move(onBought),
      std::move(onError), std::move(onFinished), markAsSold);
}

void ShopComponent::BuyQuoriChest(int quoriChestId, const PriceAmount& price, Vec2 effectFrom,
                                  OnBought onBought, ErrorAction onError, Done onFinished) {
  Buy(Functions::BuyQuoriChest{quoriChestId, price}, effectFrom, std::move(onBought), std::move(onError),
      std::move(onFinished));
}

void ShopComponent::BuyCardCoopChest(int count, const PriceAmount& price, Vec2 effectFrom, OnBought onBought,
                                     ErrorAction onError, Done onFinished) {
  Buy(Functions::BuyCardChest{count, price}, effectFrom, std::move(onBought), std::move(onError),
      std::move(onFinished));
}

void ShopComponent::BuyCoins(int diamonds, Vec2 effectFrom, OnBought onBought, ErrorAction onError) {
  Buy(Functions::BuyCoins{diamonds, {PriceType::Diamond, diamonds}}, effectFrom, std::move(onBought),
      std::move(onError), {});
}

static void MarkExtraDealPurchased(const std::string& extraId) {
  auto& special = PlayerData::instance().specialDeal;
  std::vector<ExtraDeal> none;
  std::vector<ExtraDeal>& deals = special ? special->extraDeals : none;
  const auto deal = std::ranges::find(deals, extraId, &ExtraDeal::extraId);
  if (deal == deals.end())
    return LogWarning("no extraDeals: " + extraId + ", something wrong, but successful bought");
  deal->purchased = true;
}

void ShopComponent::BuyExtraDeal(int id, const std::string& extraId, const PriceAmount& price,
                                 Vec2 effectFrom,
                                 std::function<void(const std::vector<AddedResult>&)> onSuccess,
                                 ErrorAction onError, Done onFinished) {
  CallTransaction(
      Functions::BuyExtraDeal{id, extraId, price},
      [=, onSuccess = std::move(onSuccess)](const auto& reply) {
        MarkExtraDealPurchased(extraId);
        Charge(price, effectFrom);
        ApplyRewards(reply.addedResults);
        PlayerData::instance().SpecialDealChanged.Raise("BuyExtraDeal");
        Run(onSuccess, reply.addedResults);
      },
      std::move(onError), std::move(onFinished));
}

void ShopComponent::BuyEmoticon(Emoticon::Types target, Vec2 effectFrom, Done succeed, ErrorAction failed) {
  CallTransaction(
      Functions::BuyEmoticon{target, {PriceType::Diamond, Constants::EmoticonDiamondPrice}},
      [=, succeed = std::move(succeed)](const auto&) {
        PlayerCache::instance().UpdateDiamonds(-Constants::EmoticonDiamondPrice, effectFrom);
        ApplyRewards({{.emoticons = {target}}});
        Run(succeed);
      },
      std::move(failed));
}

}  // namespace Viza
