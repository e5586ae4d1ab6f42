#include "services/functions/mail/mails.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>

#include "engine/device/encoding.h"
#include "engine/log.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "services/functions/grants.h"
#include "services/push_messages.h"
#include "services/service_tables.h"

namespace Viza {

static constexpr int kUnreadMailLifetimeSeconds = 7 * kSecondsPerDay;
static constexpr int kReadMailLifetimeSeconds = kSecondsPerDay;
static constexpr std::size_t kMaxDeletedMails = 10;

using LocalizedTexts = OrderedMap<std::string, std::string>;

/// Replaces {0}, {1} … in the text of each language. English comes first, because it is shown to players
/// whose language is missing.
static LocalizedTexts FillTemplates(const LocalizedTexts& templates,
                                    const std::vector<std::string>& arguments) {
  LocalizedTexts texts;
  texts["en-US"];
  for (const auto& [locale, text] : templates) {
    std::string& filled = texts[locale] = text;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
      const std::string item = '{' + std::to_string(i) + '}';
      if (const std::size_t position = filled.find(item); position != filled.npos)
        filled.replace(position, item.size(), arguments[i]);
    }
  }
  return texts;
}

void SendMail(FunctionCall& call, MailName name, std::vector<MailReward> rewards,
              const std::vector<std::string>& arguments) {
  const MailTemplate* texts = ServiceTables::Instance().mails.Find(std::string(NameOf(name)));
  if (!texts) throw std::runtime_error("mails.json has no mail " + std::string(NameOf(name)));
  auto inbox = call.account.Read<Inbox>(PlayerDataKey::inbox);
  inbox.unread.push_back({.id = ToHex(call.random.GetBytes(8)),
                          .type = rewards.empty() ? MailType::Notice : MailType::Reward,
                          .target = {MailTargetType::Specific},
                          .title = FillTemplates(texts->title, arguments),
                          .message = FillTemplates(texts->message, arguments),
                          .rewards = std::move(rewards),
                          .activatedAt = call.now,
                          .expiredAt = call.now + kUnreadMailLifetimeSeconds,
                          .duration = kReadMailLifetimeSeconds});
  call.account.Write(PlayerDataKey::inbox, inbox);
  if (call.account.Read<PlayerData_Settings>(PlayerDataKey::settings).push_notification)
    pushMessages->push_back({call.account.PlayFabId(), "Inbox"});
}

void SendRewards(FunctionCall& call, MailName name, const std::vector<MailReward>& rewards,
                 const std::vector<std::string>& arguments) {
  std::vector<MailReward> combined;
  for (const MailReward& reward : rewards) {
    const auto same = std::ranges::find_if(combined, [&](const MailReward& other) {
      return std::tie(other.type, other.chestId, other.towerType, other.emoticonType, other.kingTowerType) ==
             std::tie(reward.type, reward.chestId, reward.towerType, reward.emoticonType,
                      reward.kingTowerType);
    });
    if (same == combined.end()) {
      combined.push_back(reward);
    } else {
      same->amount += reward.amount;
    }
  }
  constexpr std::ptrdiff_t kMaxRewardsPerMail = 5;  // rewards that an open mail can show
  for (auto first = combined.begin(); first != combined.end();) {
    const auto end = first + std::min(kMaxRewardsPerMail, combined.end() - first);
    SendMail(call, name, {first, end}, arguments);
    first = end;
  }
}

void SendShopRewards(FunctionCall& call, MailName name, const std::vector<int>& rewardIds,
                     const std::vector<std::string>& arguments) {
  std::vector<MailReward> rewards;
  for (const int id : rewardIds)  // a missing reward doesn't prevent the others
    CatchAndLog("Cannot send a reward by mail", [&] { rewards.push_back(ToMailReward(id)); });
  SendRewards(call, name, rewards, arguments);
}

bool MoveExpiredMailToDeleted(FunctionCall& call) {
  auto inbox = call.account.Read<Inbox>(PlayerDataKey::inbox);
  if (inbox.MoveExpiredToDeleted() == 0) return false;
  call.account.Write(PlayerDataKey::inbox, inbox);
  return true;
}

void ClearDeletedMailContents(FunctionCall& call) {
  auto inbox = call.account.Read<Inbox>(PlayerDataKey::inbox);
  if (inbox.deleted.empty()) return;
  if (inbox.deleted.size() > kMaxDeletedMails)
    inbox.deleted.erase(inbox.deleted.begin(), inbox.deleted.end() - kMaxDeletedMails);
  // Keeps only the ids. A client with an open inbox uses them to mark the mail as expired.
  for (Mail& mail : inbox.deleted) mail = {.id = mail.id};
  call.account.Write(PlayerDataKey::inbox, inbox);
}

void RestoreUnexpiredMail(FunctionCall& call) {
  auto inbox = call.account.Read<Inbox>(PlayerDataKey::inbox);
  const auto unexpired = std::ranges::stable_partition(inbox.deleted, &Mail::expired);
  for (Mail& mail : unexpired) (mail.readAt == 0 ? inbox.unread : inbox.read).push_back(std::move(mail));
  inbox.deleted.erase(unexpired.begin(), unexpired.end());
  call.account.Write(PlayerDataKey::inbox, inbox);
}

}  // namespace Viza
