#include <algorithm>

#include "records/functions/mail.h"
#include "records/player_keys.h"
#include "services/functions/grants.h"
#include "services/functions/mail/mails.h"

namespace Viza::Functions {
namespace {

/// Removes the requested mails from the unread ones and returns them.
std::vector<Mail> TakeRequestedMails(Inbox& inbox, const ReadInbox& request) {
  if (request.type == MailReadType::All) return std::exchange(inbox.unread, {});
  const auto mail = std::ranges::find(inbox.unread, request.mailId, &Mail::id);
  if (mail == inbox.unread.end()) {
    const bool isRead = std::ranges::count(inbox.read, request.mailId, &Mail::id) > 0;
    throw Refused(isRead ? "already read" : "no such mail");
  }
  std::vector<Mail> requested{std::move(*mail)};
  inbox.unread.erase(mail);
  return requested;
}

/// Marks the requested mails as read and gives the player their rewards.
GrantedRewards Handle(FunctionCall& call, const ReadInbox& request) {
  MoveExpiredMailToDeleted(call);
  auto inbox = call.account.Read<Inbox>(PlayerDataKey::inbox);
  std::vector<AddedResult> results;
  for (Mail& mail : TakeRequestedMails(inbox, request)) {
    for (const MailReward& reward : mail.rewards) results.push_back(Grant(call, reward));
    mail.readAt = call.now;
    mail.expiredAt = call.now + mail.duration;
    inbox.read.push_back(std::move(mail));
  }
  call.account.Write(PlayerDataKey::inbox, inbox);
  return MakeGrantReply(std::move(results));
}
REGISTER_SERVER_FUNCTION(ReadInbox)

}  // namespace
}  // namespace Viza::Functions
