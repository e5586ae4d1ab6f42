// What the shop sells for the game's own currencies.
#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/log.h"
#include "player/backend/call.h"
#include "player/backend/reward_replies.h"
#include "player/backend/shop_component.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "records/functions/deals.h"
#include "records/functions/shop.h"
#include "rules/battles/coop_rule.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"

namespace Viza {

/// Other prices are tickets or money: their own screens count those.
static void Charge(PriceType price, int amount, Vec2 effectFrom) {
  if (amount <= 0) return;
  if (price == PriceType::Coin) PlayerCache::instance().UpdateCoins(-amount, effectFrom);
  if (price == PriceType::Diamond) PlayerCache::instance().UpdateDiamonds(-amount, effectFrom);
}

/// Buys what comes as one reward. `pay` is what the purchase changes here before the reward.
template <class Function>
static void Buy(const Function& function, std::function<void()> pay, ShopComponent::OnBought onBought,
                ErrorAction onError, std::function<void()> onFinished) {
  Trade(
      function,
      [pay = std::move(pay), onBought = std::move(onBought)](const AddedResult& added) {
        pay();
        TakeReward(added);
        AnnounceReward({added});
        Run(onBought, added);
        PlayerData::instance().QuestFactorChanged.Raise(QuestType::All);
        TellLobby(added);
      },
      std::move(onError), std::move(onFinished));
}

/// The offers may have changed while the call was under way: then nothing here is marked or charged.
template <class Offer>
static Offer* OfferAt(std::vector<Offer>& offers, int place) {
  return static_cast<std::size_t>(place) < offers.size() ? &offers[static_cast<std::size_t>(place)] : nullptr;
}

void ShopComponent::BuyDailyDeal(int dailyDealId, Vec2 effectFrom, OnBought onBought, ErrorAction onError,
                                 Done onFinished) {
  const auto& deal = PlayerData::instance().dailyDeal;
  const auto pay = [=] {
    auto& offers = PlayerData::instance().dailyDeal;
    CommonReward* offer = offers ? OfferAt(offers->deals, dailyDealId) : nullptr;
    if (!offer) return;
    offer->collected = true;
    Charge(offer->price, offer->priceAmount, effectFrom);
  };
  Buy(Functions::BuyDailyDeal{deal ? deal->updatedAt : 0, dailyDealId}, pay, std::move(onBought),
      std::move(onError), std::move(onFinished));
}

void ShopComponent::BuyQuoriChest(int quoriChestId, Vec2 effectFrom, OnBought onBought, ErrorAction onError,
                                  Done onFinished) {
  const auto pay = [=] {
    const QuoriChest* chest = OfferAt(PlayerData::instance().quoriChests, quoriChestId);
    if (chest) Charge(chest->price, chest->priceAmount, effectFrom);
  };
  Buy(Functions::BuyQuoriChest{quoriChestId}, pay, std::move(onBought), std::move(onError),
      std::move(onFinished));
}

void ShopComponent::BuyCardCoopChest(int count, Vec2 effectFrom, OnBought onBought, ErrorAction onError,
                                     Done onFinished) {
  const auto pay = [=] {
    PlayerCache::instance().UpdateCoopTickets(-CoopRule::TicketsForChests(count), effectFrom);
  };
  Buy(Functions::BuyCardChest{count}, pay, std::move(onBought), std::move(onError), std::move(onFinished));
}

void ShopComponent::BuyCoins(int diamonds, Vec2 effectFrom, std::function<void(int)> onBought,
                             ErrorAction onError) {
  Trade(
      Functions::BuyCoins{diamonds},
      [=, onBought = std::move(onBought)](const auto& reply) {
        PlayerCache::instance().UpdateDiamonds(-diamonds, effectFrom);
        PlayerData::instance().InvokePlayerDataChanged();
        Run(onBought, reply.coin);
      },
      std::move(onError));
}

static void PayExtraDeal(const std::string& extraId, Vec2 effectFrom) {
  auto& special = PlayerData::instance().specialDeal;
  std::vector<ExtraDeal> none;
  std::vector<ExtraDeal>& deals = special ? special->extraDeals : none;
  const auto deal = std::ranges::find(deals, extraId, &ExtraDeal::extraId);
  if (deal == deals.end())
    return LogWarning("no extraDeals: " + extraId + ", something wrong, but successful bought");
  deal->purchased = true;
  Charge(deal->priceType, deal->priceAmount, effectFrom);
}

void ShopComponent::BuyExtraDeal(int id, const std::string& extraId, Vec2 effectFrom,
                                 std::function<void(const std::vector<AddedResult>&)> onSuccess,
                                 ErrorAction onError, Done onFinished) {
  Trade(
      Functions::BuyExtraDeal{id, extraId},
      [=, onSuccess = std::move(onSuccess)](const auto& reply) {
        const std::vector<AddedResult>& added = reply.addedResults;
        TakeRewards(added);
        AnnounceReward(added);
        PayExtraDeal(extraId, effectFrom);
        PlayerData::instance().SpecialDealChanged.Raise("BuyExtraDeal");
        Run(onSuccess, added);
        TellLobby(added);
      },
      std::move(onError), std::move(onFinished));
}

void ShopComponent::BuyEmoticon(Emoticon::Types target, Vec2 effectFrom, Done succeed, ErrorAction failed) {
  Trade(
      Functions::BuyEmoticon{target},
      [=, succeed = std::move(succeed)](const auto&) {
        PlayerCache::instance().UpdateDiamonds(-Constants::EmoticonDiamondPrice, effectFrom);
        PlayerData::instance().AddEmoticon(target);
        if (BaseScene* scene = Spotlight::sceneCommand())
          scene->EventBus().Input(EventSourceTypes::PurchasedEmoticon);
        Run(succeed);
      },
      std::move(failed));
}

}  // namespace Viza
