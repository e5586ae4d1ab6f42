#include <algorithm>

#include "records/player_keys.h"
#include "services/functions/grants.h"
#include "services/functions/mail/mails.h"

namespace Viza {
namespace {

struct Parameters {
  MailReadType type{};
  std::string mailId;
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (type, mailId))

/// Takes the mails that are to be read out of the unread ones.
std::vector<Mail> Take(Inbox& inbox, const Parameters& parameters) {
  if (parameters.type == MailReadType::All) return std::exchange(inbox.unread, {});
  const auto mail = std::ranges::find(inbox.unread, parameters.mailId, &Mail::id);
  if (mail == inbox.unread.end()) {
    const bool isRead = std::ranges::count(inbox.read, parameters.mailId, &Mail::id) > 0;
    throw Refused(isRead ? "already read" : "no such mail");
  }
  std::vector<Mail> taken{std::move(*mail)};
  inbox.unread.erase(mail);
  return taken;
}

/// Pays the rewards of mails and keeps them for a while.
JsonObject ReadInbox(FunctionCall& call, const Parameters& parameters) {
  RemoveExpiredMail(call);
  auto inbox = call.account.Read<Inbox>(PlayerDataKey::inbox);
  std::vector<AddedResult> results;
  for (Mail& mail : Take(inbox, parameters)) {
    for (const MailReward& reward : mail.rewards) results.push_back(Grant(call, reward));
    mail.readAt = call.now;
    mail.expiredAt = call.now + mail.duration;
    inbox.read.push_back(std::move(mail));
  }
  call.account.Write(PlayerDataKey::inbox, inbox);
  return RewardsMembers(results);
}
SERVER_FUNCTION(readInbox, ReadInbox)

}  // namespace
}  // namespace Viza
