#include "player/backend/lobby_component.h"

#include <algorithm>

#include "player/backend/call.h"
#include "player/backend/quest_component.h"
#include "player/backend/reward_replies.h"
#include "player/player_data.h"
#include "records/functions/deals.h"
#include "rules/time_helper.h"

namespace Viza {

void LobbyComponent::BuyChangeNickname(const std::string& nickname,
                                       std::function<void(const std::string&, bool)> onChanged,
                                       ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("nickname", nickname);
  PlayFabCommunicator::ExecuteCloudScript(
      {"buyChangeNickname", "change nickname"}, std::move(parameters),
      [onChanged = std::move(onChanged)](const JsonObject& reply) {
        std::string& name = PlayerData::instance().player.nickname;
        const std::string former = std::exchange(name, reply.Get<std::string>("nickname"));
        PlayerData::instance().InvokePlayerDataChanged();
        if (!former.empty()) QuestComponent::AddGameProgress(ProgressType::NicknameChanged, 1);
        Run(onChanged, name, reply.Get<bool>("isFree"));
      },
      std::move(onError));
}

void LobbyComponent::EarnTrophyReward(int trophy, std::function<void(const AddedResult&)> onEarn,
                                      ErrorAction onError, Done onFinished) {
  JsonObject parameters;
  parameters.Add("trophy", std::int64_t{trophy});
  PlayFabCommunicator::ExecuteCloudScript(
      {"earnTrophyReward", "earn trophyReward", "earn failed(2): "}, std::move(parameters),
      [trophy, onEarn = std::move(onEarn)](const JsonObject& reply) {
        PlayerData::instance().earned.trophyReward.push_back(trophy);
        const AddedResult added = PlayFabCommunicator::GetAddedResult(reply);
        AnnounceReward({added});
        Run(onEarn, added);
        ShowInLobby(added);
      },
      std::move(onError), std::move(onFinished));
}

void LobbyComponent::EarnSupportDeal(std::function<void(const std::vector<AddedResult>&)> onSuccess,
                                     ErrorAction onError, Done onFinished) {
  Call(
      Functions::EarnSupportDeal{.IsAdWatched = true},
      [onSuccess = std::move(onSuccess)](const auto& reply) {
        const std::vector<AddedResult>& added = reply.addedResults;
        TakeRewards(added);
        AnnounceReward(added);
        PlayerData& player = PlayerData::instance();
        if (player.supportDeal) player.supportDeal->activated = false;
        player.SupportDealChanged.Raise();
        Run(onSuccess, added);
        ShowInLobby(added);
      },
      std::move(onError), std::move(onFinished));
}

// ---- Mail

void LobbyComponent::UpdateInbox(Done onSuccess, ErrorAction onError) {
  PlayerData::instance().lastInboxRefreshed = TimeHelper::NowTimestamp();
  PlayFabCommunicator::ExecuteCloudScript(
      {"updateInbox"}, {},
      [onSuccess = std::move(onSuccess)](const JsonObject& reply) {
        PlayerData& player = PlayerData::instance();
        player.inbox = reply.Get("inbox", player.inbox);
        player.InvokeInboxChanged();
        Run(onSuccess);
      },
      std::move(onError));
}

/// Letters that were too late are kept apart: their rewards did not come.
static void Move(Mail mail, Inbox& inbox) {
  if (mail.expired()) return inbox.deleted.push_back(std::move(mail));
  mail.readAt = TimeHelper::NowTimestamp();
  mail.expiredAt = mail.readAt + mail.duration;
  inbox.read.push_back(std::move(mail));
}

static void MoveRead(MailReadType type, const std::string& mailId, Inbox& inbox) {
  if (type == MailReadType::All) {
    for (Mail& mail : std::exchange(inbox.unread, {})) Move(std::move(mail), inbox);
    return;
  }
  const auto mail = std::ranges::find(inbox.unread, mailId, &Mail::id);
  if (mail == inbox.unread.end()) return;
  Move(std::move(*mail), inbox);
  inbox.unread.erase(mail);
}

void LobbyComponent::ReadInbox(
    MailReadType type, const std::string& mailId,
    std::function<void(const std::vector<AddedResult>&, const std::vector<AdditionalTowerInfo>&)> onSuccess,
    ErrorAction onError, Done onFinished) {
  JsonObject parameters;
  parameters.Add("type", std::string(NameOf(type)));
  parameters.Add("mailId", mailId);
  PlayFabCommunicator::ExecuteCloudScript(
      {"readInbox"}, std::move(parameters),
      [type, mailId, onSuccess = std::move(onSuccess)](const JsonObject& reply) {
        PlayerData& player = PlayerData::instance();
        const std::vector<AddedResult> added = TakeAddedResults(reply);
        const auto towerInfos = reply.Get<std::vector<AdditionalTowerInfo>>("towerInfos");
        for (const AdditionalTowerInfo& info : towerInfos) player.ApplyTowerInfo(info);
        AnnounceReward(added);
        Run(onSuccess, added, towerInfos);
        MoveRead(type, mailId, player.inbox);
        player.InvokeInboxChanged();
      },
      std::move(onError), std::move(onFinished));
}

// ---- Settings

void LobbyComponent::UpdatePushToken(const std::string& token, Done onSuccess, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("PushToken", token);
  parameters.Add("Language", std::int64_t{PlayerData::instance().settings.language});
  PlayFabCommunicator::ExecuteCloudScript(
      {"updatePushToken", "update push token", "update failed(2): "}, std::move(parameters),
      [onSuccess = std::move(onSuccess)](const JsonObject&) { Run(onSuccess); }, std::move(onError));
}

static std::string ToUpper(std::string code) {
  for (char& letter : code)
    if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
  return code;
}

void LobbyComponent::UpdateSetting(Done onComplete, ErrorAction onError) {
  const PlayerData& player = PlayerData::instance();
  JsonObject parameters;
  parameters.Add("push_notification", player.AdmitPushNotification() ? "True" : "False");
  parameters.Add("language", std::to_string(player.settings.language));
  parameters.Add("flag_code", ToUpper(player.CountryCode()));
  PlayFabCommunicator::ExecuteCloudScript(
      {"updateSettings", "updateSettings", "added failed(2): "}, std::move(parameters),
      [onComplete = std::move(onComplete)](const JsonObject&) { Run(onComplete); }, std::move(onError));
}

}  // namespace Viza
