#include "player/backend/shop_component.h"

#include "engine/json.h"
#include "engine/log.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"

namespace Viza {

/// Nothing when the reply has no such record, or one that cannot be read.
template <class Record>
static std::optional<Record> RecordIn(const JsonObject& reply, std::string_view key) {
  const JsonValue* value = reply.Find(key);
  return value && !value->IsNull() ? FromJson<Record>(*value) : std::nullopt;
}

/// The way of the offers whose reply says itself whether they have changed.
template <class Record>
static void Check(const ServerFunctionName& function, std::string_view flag, std::string_view key,
                  std::optional<Record> PlayerDataRecords::*record, std::function<void()> raise,
                  ShopComponent::OnCheck onCheck, ShopComponent::OnError onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      function, {},
      [=](const JsonObject& reply) {
        PlayerData::instance().*record = RecordIn<Record>(reply, key);
        const bool hasChanged = reply.Get<bool>(flag);
        if (hasChanged) raise();
        if (onCheck) onCheck(hasChanged);
      },
      std::move(onError));
}

void ShopComponent::CheckDailyDeal(OnCheck onCheck, OnError onError) {
  Check(
      {"checkDailyDeal", "check dailyDeal", "check"}, "refreshed", "dailyDeal", &PlayerData::dailyDeal,
      [] { PlayerData::instance().DailyDealChanged.Raise(); }, std::move(onCheck), std::move(onError));
}

void ShopComponent::CheckLegendDeal(OnCheck onCheck, OnError onError) {
  Check(
      {"checkLegendDeal"}, "refreshed", "legendDeal", &PlayerData::legend_deal,
      [] { PlayerData::instance().LegendDealChanged.Raise(); }, std::move(onCheck), std::move(onError));
}

void ShopComponent::CheckSpecialDeal(OnCheck onCheck, OnError onError, const std::string& reason) {
  Check(
      {"checkSpecialDeal", "check specialDeal", "check specialDeal"}, "updated", "specialDeal",
      &PlayerData::specialDeal,
      [reason] { PlayerData::instance().SpecialDealChanged.Raise("CheckSpecialDeal-" + reason); },
      std::move(onCheck), std::move(onError));
}

void ShopComponent::CheckFreeDiamondDeal(OnCheck onCheck, OnError onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"checkFreeDiamondDeal", "check freeDiamondDeal", "check freeDiamondDeal"}, {},
      [=](const JsonObject& reply) {
        PlayerData& data = PlayerData::instance();
        const auto before = std::exchange(data.freeDiamondDeal,
                                          RecordIn<PlayerData_FreeDiamondDeal>(reply, "freeDiamondDeal"));
        const auto& deal = data.freeDiamondDeal;
        if (!deal) {
          LogError("freeDiamondDeal is null");
          if (onError) onError();
          return;
        }
        data.FreeDiamondDealChanged.Raise();
        const bool hasChanged = !before || before->activeAt != deal->activeAt ||
                                before->remaining != deal->remaining ||
                                before->nextTimestamp != deal->nextTimestamp;
        if (hasChanged && onCheck) onCheck(true);
      },
      onError);
}

void ShopComponent::UpdateHotDeal(OnCheck onCheck, OnError onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"updateHotDeal", "check updateHotDeal", "check updateHotDeal"}, {},
      [=](const JsonObject& reply) {
        PlayerData& data = PlayerData::instance();
        auto deal = RecordIn<PlayerData_HotDeal>(reply, "hotDeal");
        if (!deal) {
          LogError("hotDeal is null");
          if (onError) onError();
          return;
        }
        const bool hasChanged = !data.hotDeal || data.hotDeal->updatedAt != deal->updatedAt;
        data.hotDeal = std::move(deal);
        if (hasChanged) data.HotDealChanged.Raise();
        if (onCheck) onCheck(hasChanged);
      },
      onError);
}

void ShopComponent::CheckEmoticonDeal(std::function<void()> finished) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"checkEmoticonDeal"}, {},
      [finished](const JsonObject& reply) {
        PlayerData::instance().emoticon_deal = reply.Get<PlayerData_EmoticonDeal>("emoticon_deal");
        AuthManager::instance().InvokePlayerDataChanged();
        if (finished) finished();
      },
      finished);
}

}  // namespace Viza
