// Requests to the server about the shop's temporary offers.
#include "player/backend/shop_component.h"

#include "engine/device/application.h"
#include "engine/log.h"
#include "engine/outcome.h"
#include "player/backend/apply_rewards.h"
#include "player/backend/record_binding.h"
#include "records/functions/deals.h"

namespace Viza {

using Functions::DailyDealReply, Functions::LegendDealReply, Functions::SpecialDealReply,
    Functions::SupportDealReply;

static const RecordBinding kDailyDealBinding{&DailyDealReply::dailyDeal, &DailyDealReply::refreshed,
                                             &PlayerData::dailyDeal,
                                             [] { PlayerData::instance().DailyDealChanged.Raise(); }};
static const RecordBinding kLegendDealBinding{&LegendDealReply::legendDeal, &LegendDealReply::refreshed,
                                              &PlayerData::legend_deal,
                                              [] { PlayerData::instance().LegendDealChanged.Raise(); }};
static const RecordBinding kSupportDealBinding{&SupportDealReply::supportDeal, &SupportDealReply::updated,
                                               &PlayerData::supportDeal,
                                               [] { PlayerData::instance().SupportDealChanged.Raise(); }};

void ShopComponent::CheckDailyDeal(OnCheck onCheck, ErrorAction onError) {
  RequestRecord(Functions::CheckDailyDeal(), kDailyDealBinding, std::move(onCheck), std::move(onError));
}
void ShopComponent::RenewDailyDeal(const PriceAmount& price, OnCheck onCheck, ErrorAction onError,
                                   Done onFinished) {
  RenewRecord(Functions::RenewDailyDeal{price}, kDailyDealBinding, std::move(onCheck), std::move(onError),
              std::move(onFinished));
}
void ShopComponent::RenewDailyDealByQuest(OnCheck onCheck, ErrorAction onError) {
  RenewRecord(Functions::RenewDailyDealByQuest(), kDailyDealBinding, std::move(onCheck), std::move(onError));
}
void ShopComponent::CheckLegendDeal(OnCheck onCheck, ErrorAction onError) {
  RequestRecord(Functions::CheckLegendDeal(), kLegendDealBinding, std::move(onCheck), std::move(onError));
}
void ShopComponent::RenewLegendDeal(const PriceAmount& price, OnCheck onCheck, ErrorAction onError,
                                    Done onFinished) {
  RenewRecord(Functions::RenewLegendDeal{price}, kLegendDealBinding, std::move(onCheck), std::move(onError),
              std::move(onFinished));
}

void ShopComponent::CheckSpecialDeal(OnCheck onCheck, ErrorAction onError, const std::string& reason) {
  const RecordBinding deal{
      &SpecialDealReply::specialDeal, &SpecialDealReply::updated, &PlayerData::specialDeal,
      [reason] { PlayerData::instance().SpecialDealChanged.Raise("CheckSpecialDeal-" + reason); }};
  RequestRecord(Functions::CheckSpecialDeal(), deal, std::move(onCheck), std::move(onError));
}

Routine ShopComponent::CheckSupportDeal(OnCheck onCheck, ErrorAction onError) {
  const Outcome answer;
  RequestRecord(Functions::CheckSupportDeal(), kSupportDealBinding, std::move(onCheck), std::move(onError),
                answer.SuccessCallback());
  co_await answer;
}

template <class Function>
static void RequestEmoticonDeal(const Function& function, ShopComponent::Done finished) {
  Call(
      function,
      [finished](const auto& reply) {
        PlayerData::instance().emoticon_deal = reply.emoticon_deal;
        PlayerData::instance().InvokePlayerDataChanged();
        Run(finished);
      },
      finished);
}
void ShopComponent::CheckEmoticonDeal(Done finished) {
  RequestEmoticonDeal(Functions::CheckEmoticonDeal(), std::move(finished));
}
void ShopComponent::ForceRefreshEmoticonDeal(Done finished) {
  RequestEmoticonDeal(Functions::ForceRefreshEmoticonDeal(), std::move(finished));
}

void ShopComponent::CheckBonusPromotion(std::function<void(const PlayerData_BonusPromotion&)> onSuccess,
                                        ErrorAction onError) {
  Call(
      Functions::CheckBonusPromotion(),
      [=, onSuccess = std::move(onSuccess)](const auto& reply) {
        PlayerData& player = PlayerData::instance();
        player.bonus_promotion = reply.bonusPromotion;
        if (!player.bonus_promotion) return onError();
        player.BonusPromotionChanged.Raise();
        Run(onSuccess, *player.bonus_promotion);
      },
      onError);
}

/// Stores the deal. If it is missing, keeps the old one and calls `onError`.
static void SetHotDeal(const std::optional<PlayerData_HotDeal>& deal, const ShopComponent::OnCheck& onCheck,
                       const ErrorAction& onError) {
  PlayerData& player = PlayerData::instance();
  if (!deal) {
    LogError("hotDeal is null");
    return onError();
  }
  const bool hasChanged = !player.hotDeal || player.hotDeal->updatedAt != deal->updatedAt;
  player.hotDeal = deal;
  if (hasChanged) player.HotDealChanged.Raise();
  Run(onCheck, hasChanged);
}

void ShopComponent::UpdateHotDeal(OnCheck onCheck, ErrorAction onError) {
  Call(
      Functions::UpdateHotDeal(), [=](const auto& reply) { SetHotDeal(reply.hotDeal, onCheck, onError); },
      onError);
}

// ---- Free diamonds for advertisements

/// Stores the deal. If it is missing, removes the old one and calls `onError`.
static void SetFreeDiamondDeal(const std::optional<PlayerData_FreeDiamondDeal>& deal,
                               const ShopComponent::OnCheck& onCheck, const ErrorAction& onError) {
  PlayerData& player = PlayerData::instance();
  const auto before = std::exchange(player.freeDiamondDeal, deal);
  Log("freeDiamondDeal = " + WriteJson(deal));
  if (!deal) {
    LogError("freeDiamondDeal is null");
    return onError();
  }
  player.FreeDiamondDealChanged.Raise();
  Run(onCheck, !before || before->activeAt != deal->activeAt || before->remaining != deal->remaining ||
                   before->nextTimestamp != deal->nextTimestamp);
}

void ShopComponent::CheckFreeDiamondDeal(OnCheck onCheck, ErrorAction onError) {
  Call(
      Functions::CheckFreeDiamondDeal(),
      [=](const auto& reply) { SetFreeDiamondDeal(reply.freeDiamondDeal, onCheck, onError); }, onError);
}

void ShopComponent::EarnFreeDiamondDeal(int updatedAt, OnBought onEarned, ErrorAction onError,
                                        Done onFinished) {
  const auto handleReply = [onEarned = std::move(onEarned)](bool) {
    const AddedResult added{.diamond = PlayerData::instance().freeDiamondDeal->amount};
    ApplyRewards({added});
    Run(onEarned, added);
  };
  CallTransaction(
      Functions::EarnFreeDiamondDeal{std::to_string(updatedAt)},
      [=](const auto& reply) { SetFreeDiamondDeal(reply.freeDiamondDeal, handleReply, onError); }, onError,
      std::move(onFinished));
}

// ---- The package for a legendary tower

void ShopComponent::CheckSupportPackageLegend1(VizaType towerType, const std::string& productId,
                                               std::function<void(const JsonObject&)> onSuccess,
                                               ErrorAction onError, Done onFinished) {
  using Check = Functions::CheckSupportPackageLegend1;
  const Check check{Application::current->identifier, productId, std::string(NameOf(CurrentMarket)),
                    towerType};
  PlayFabCommunicator::ExecuteCloudScript(GetFunctionInfo<Check>(), std::get<JsonObject>(ToJson(check)),
                                          std::move(onSuccess), std::move(onError), std::move(onFinished));
}

}  // namespace Viza
