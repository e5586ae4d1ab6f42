#include <algorithm>

#include "records/inbox.h"
#include "rules/time_helper.h"

namespace Viza {

bool Mail::expired() const { return TimeHelper::LeftTicks(expiredAt) < std::chrono::seconds(1); }

std::size_t Inbox::MoveExpiredToDeleted() {
  const std::size_t before = deleted.size();
  for (std::vector<Mail>* mails : {&unread, &read}) {
    const auto expired =
        std::ranges::stable_partition(*mails, [](const Mail& mail) { return !mail.expired(); });
    std::ranges::move(expired, std::back_inserter(deleted));
    mails->erase(expired.begin(), expired.end());
  }
  return deleted.size() - before;
}

}  // namespace Viza
