// The shop's offers, which come and go.
#include "player/backend/shop_component.h"

#include "engine/device/application.h"
#include "engine/log.h"
#include "engine/outcome.h"
#include "player/backend/stored_record.h"
#include "player/changes/player_cache.h"
#include "player/session/auth_manager.h"

namespace Viza {

static StoredRecord<PlayerData_DailyDeal> DailyDeal() {
  return {"refreshed", "dailyDeal", &PlayerData::dailyDeal,
          [] { PlayerData::instance().DailyDealChanged.Raise(); }};
}
static StoredRecord<PlayerData_LegendDeal> LegendDeal() {
  return {"refreshed", "legendDeal", &PlayerData::legend_deal,
          [] { PlayerData::instance().LegendDealChanged.Raise(); }};
}

void ShopComponent::CheckDailyDeal(OnCheck onCheck, ErrorAction onError) {
  Check({"checkDailyDeal", "check dailyDeal", "check failed(2): "}, DailyDeal(), std::move(onCheck),
        std::move(onError));
}
void ShopComponent::RenewDailyDeal(OnCheck onCheck, ErrorAction onError, Done onFinished) {
  Check({"renewDailyDeal", "renew dailyDeal", "check failed(2): "}, DailyDeal(), std::move(onCheck),
        std::move(onError), std::move(onFinished));
}
void ShopComponent::RenewDailyDealByQuest(OnCheck onCheck, ErrorAction onError) {
  Check({"renewDailyDealByQuest", "renewDailyDealByQuest", "check failed(2): "}, DailyDeal(),
        std::move(onCheck), std::move(onError));
}
void ShopComponent::CheckLegendDeal(OnCheck onCheck, ErrorAction onError) {
  Check({"checkLegendDeal", "checkLegendDeal", "check failed(2): "}, LegendDeal(), std::move(onCheck),
        std::move(onError));
}
void ShopComponent::RenewLegendDeal(OnCheck onCheck, ErrorAction onError, Done onFinished) {
  Check({"renewLegendDeal", "renew legendDeal", "check failed(2): "}, LegendDeal(), std::move(onCheck),
        std::move(onError), std::move(onFinished));
}

void ShopComponent::CheckSpecialDeal(OnCheck onCheck, ErrorAction onError, const std::string& reason) {
  const StoredRecord<PlayerData_SpecialDeal> deal{
      "updated", "specialDeal", &PlayerData::specialDeal,
      [reason] { PlayerData::instance().SpecialDealChanged.Raise("CheckSpecialDeal-" + reason); }};
  Check({"checkSpecialDeal", "check specialDeal"}, deal, std::move(onCheck), std::move(onError));
}

Routine ShopComponent::CheckSupportDeal(OnCheck onCheck, ErrorAction onError) {
  const StoredRecord<PlayerData_SupportDeal> deal{"updated", "supportDeal", &PlayerData::supportDeal,
                                                  [] { PlayerData::instance().SupportDealChanged.Raise(); }};
  const Outcome answer;
  Check({"checkSupportDeal", "check supportDeal"}, deal, std::move(onCheck), std::move(onError),
        answer.Success());
  co_await answer;
}

static void TakeEmoticonDeal(const ServerFunctionName& function, ShopComponent::Done finished) {
  PlayFabCommunicator::ExecuteCloudScript(
      function, {},
      [finished](const JsonObject& reply) {
        PlayerData::instance().emoticon_deal = reply.Get<PlayerData_EmoticonDeal>("emoticon_deal");
        AuthManager::instance().InvokePlayerDataChanged();
        Run(finished);
      },
      finished);
}
void ShopComponent::CheckEmoticonDeal(Done finished) {
  TakeEmoticonDeal({"checkEmoticonDeal", "checkEmoticonDeal", "check failed(2): "}, std::move(finished));
}
void ShopComponent::ForceRefreshEmoticonDeal(Done finished) {
  TakeEmoticonDeal({"forceRefreshEmoticonDeal", "forceRefreshEmoticonDeal", "check failed(2): "},
                   std::move(finished));
}

void ShopComponent::CheckBonusPromotion(std::function<void(const PlayerData_BonusPromotion&)> onSuccess,
                                        ErrorAction onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"checkBonusPromotion", "checkBonusPromotion", "check failed(2): "}, {},
      [=, onSuccess = std::move(onSuccess)](const JsonObject& reply) {
        PlayerData& player = PlayerData::instance();
        player.bonus_promotion = RecordIn<PlayerData_BonusPromotion>(reply, "bonusPromotion");
        if (!player.bonus_promotion) return onError();
        player.BonusPromotionChanged.Raise();
        Run(onSuccess, *player.bonus_promotion);
      },
      onError);
}

void ShopComponent::UpdateHotDeal(OnCheck onCheck, ErrorAction onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"updateHotDeal", "check updateHotDeal"}, {},
      [=, onCheck = std::move(onCheck)](const JsonObject& reply) {
        PlayerData& player = PlayerData::instance();
        auto deal = RecordIn<PlayerData_HotDeal>(reply, "hotDeal");
        if (!deal) {
          LogError("hotDeal is null");
          return onError();
        }
        const bool hasChanged = !player.hotDeal || player.hotDeal->updatedAt != deal->updatedAt;
        player.hotDeal = std::move(deal);
        if (hasChanged) player.HotDealChanged.Raise();
        Run(onCheck, hasChanged);
      },
      onError);
}

// ---- Diamonds for advertisements

/// Stores the new state of the deal, also when it is missing.
static void SetFreeDiamondDeal(const JsonObject& reply, const ShopComponent::OnCheck& onCheck,
                               const ErrorAction& onError) {
  PlayerData& player = PlayerData::instance();
  const auto before =
      std::exchange(player.freeDiamondDeal, RecordIn<PlayerData_FreeDiamondDeal>(reply, "freeDiamondDeal"));
  const auto& deal = player.freeDiamondDeal;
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
  PlayFabCommunicator::ExecuteCloudScript(
      {"checkFreeDiamondDeal", "check freeDiamondDeal"}, {},
      [=](const JsonObject& reply) { SetFreeDiamondDeal(reply, onCheck, onError); }, onError);
}

void ShopComponent::EarnFreeDiamondDeal(int updatedAt, OnCheck onCheck, ErrorAction onError,
                                        Done onFinished) {
  JsonObject parameters;
  parameters.Add("updatedAt", std::to_string(updatedAt));
  const auto onEarned = [onCheck = std::move(onCheck)](bool hasChanged) {
    PlayerCache::instance().UpdateDiamonds(PlayerData::instance().freeDiamondDeal->amount);
    Run(onCheck, hasChanged);
  };
  PlayFabCommunicator::ExecuteCloudScript(
      {"earnFreeDiamondDeal", "earn freeDiamondDeal"}, std::move(parameters),
      [=](const JsonObject& reply) {
        SetFreeDiamondDeal(reply, onEarned, onError);
        Run(onFinished);
      },
      onError.Then(onFinished));
}

// ---- The store, for money

void ShopComponent::CheckSupportPackageLegend1(VizaType towerType, const std::string& productId,
                                               std::function<void(const JsonObject&)> onSuccess,
                                               ErrorAction onError, Done onFinished) {
  JsonObject parameters;
  parameters.Add("PackageName", Application::current->identifier);
  parameters.Add("ProductId", productId);
  parameters.Add("Market", "Editor");  // the name for a machine without a store
  parameters.Add("TowerName", std::string(NameOf(towerType)));
  PlayFabCommunicator::ExecuteCloudScript(
      {"checkSupportPackageLegend1", "checkSupportPackageLegend1", "CheckSupportPackageLegend1 failed(2): "},
      std::move(parameters), std::move(onSuccess), std::move(onError), std::move(onFinished));
}

}  // namespace Viza
