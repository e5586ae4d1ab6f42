#include "player/backend/lobby_component.h"

#include <algorithm>

#include "engine/string_utils.h"
#include "player/backend/apply_rewards.h"
#include "player/backend/call_server_function.h"
#include "player/backend/quest_component.h"
#include "player/player_data.h"
#include "records/functions/account.h"
#include "records/functions/deals.h"
#include "records/functions/mail.h"
#include "records/functions/progress.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"

namespace Viza {

void LobbyComponent::BuyChangeNickname(const std::string& nickname, int diamonds,
                                       std::function<void(const std::string&, bool)> onChanged,
                                       ErrorAction onError) {
  CallTransaction(
      Functions::BuyChangeNickname{nickname, {PriceType::Diamond, diamonds}},
      [onChanged = std::move(onChanged)](const auto& reply) {
        std::string& name = PlayerData::instance().player.nickname;
        name = reply.nickname;
        PlayerData::instance().InvokePlayerDataChanged();
        Run(onChanged, name, reply.isFree);
      },
      std::move(onError));
}

void LobbyComponent::EarnTrophyReward(int trophy, std::function<void(const AddedResult&)> onEarn,
                                      ErrorAction onError, Done onFinished) {
  CallTransaction(
      Functions::EarnTrophyReward{trophy},
      [trophy, onEarn = std::move(onEarn)](const AddedResult& added) {
        PlayerData::instance().earned.trophyReward.push_back(trophy);
        ApplyRewards({added});
        Run(onEarn, added);
      },
      std::move(onError), std::move(onFinished));
}

void LobbyComponent::EarnSupportDeal(std::function<void(const std::vector<AddedResult>&)> onSuccess,
                                     ErrorAction onError, Done onFinished) {
  CallTransaction(
      Functions::EarnSupportDeal{.IsAdWatched = true},
      [onSuccess = std::move(onSuccess)](const auto& reply) {
        PlayerData& player = PlayerData::instance();
        if (player.supportDeal) player.supportDeal->activated = false;
        player.SupportDealChanged.Raise();
        ApplyRewards(reply.addedResults);
        Run(onSuccess, reply.addedResults);
      },
      std::move(onError), std::move(onFinished));
}

// ---- Mail

void LobbyComponent::UpdateInbox(Done onSuccess, ErrorAction onError) {
  PlayerData::instance().lastInboxRefreshed = TimeHelper::NowTimestamp();
  Call(
      Functions::UpdateInbox(),
      [onSuccess = std::move(onSuccess)](const auto& reply) {
        PlayerData& player = PlayerData::instance();
        if (reply.inbox) player.inbox = *reply.inbox;
        player.InvokeInboxChanged();
        Run(onSuccess);
      },
      std::move(onError));
}

/// Adds a mail to those that were read. Expired mail goes into a separate list, because its rewards weren't
/// paid.
static void MoveToReadOrDeleted(Mail mail, Inbox& inbox) {
  if (mail.expired()) return inbox.deleted.push_back(std::move(mail));
  mail.readAt = TimeHelper::NowTimestamp();
  mail.expiredAt = mail.readAt + mail.duration;
  inbox.read.push_back(std::move(mail));
}

static void MarkMailAsRead(MailReadType type, const std::string& mailId, Inbox& inbox) {
  if (type == MailReadType::All) {
    for (Mail& mail : std::exchange(inbox.unread, {})) MoveToReadOrDeleted(std::move(mail), inbox);
    return;
  }
  const auto mail = std::ranges::find(inbox.unread, mailId, &Mail::id);
  if (mail == inbox.unread.end()) return;
  MoveToReadOrDeleted(std::move(*mail), inbox);
  inbox.unread.erase(mail);
}

void LobbyComponent::ReadInbox(
    MailReadType type, const std::string& mailId,
    std::function<void(const std::vector<AddedResult>&, const std::vector<AdditionalTowerInfo>&)> onSuccess,
    ErrorAction onError, Done onFinished) {
  CallTransaction(
      Functions::ReadInbox{type, mailId},
      [type, mailId, onSuccess = std::move(onSuccess)](const auto& reply) {
        PlayerData& player = PlayerData::instance();
        ApplyRewards(reply.addedResults, reply.towerInfos);
        Run(onSuccess, reply.addedResults, reply.towerInfos);
        MarkMailAsRead(type, mailId, player.inbox);
        player.InvokeInboxChanged();
      },
      std::move(onError), std::move(onFinished));
}

// ---- Settings

void LobbyComponent::UpdatePushToken(const std::string& token, Done onSuccess, ErrorAction onError) {
  Call(
      Functions::UpdatePushToken{token, PlayerData::instance().settings.language},
      [onSuccess = std::move(onSuccess)](const auto&) { Run(onSuccess); }, std::move(onError));
}

void LobbyComponent::UpdateSetting(Done onComplete, ErrorAction onError) {
  PlayerData& player = PlayerData::instance();
  // If the account is read before the server has received this request, the queue keeps the new settings.
  player.Save(PlayerDataKey::settings);
  const Functions::UpdateSettings settings{
      .push_notification = player.AdmitPushNotification() ? "True" : "False",
      .language = std::to_string(player.settings.language),
      .flag_code = ToUpper(player.CountryCode())};
  Call(settings, [onComplete = std::move(onComplete)](const auto&) { Run(onComplete); }, std::move(onError));
}

}  // namespace Viza
