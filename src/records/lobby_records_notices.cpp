/*
 * Tracks which notices the player has read, by the name of their image. Reading and checking both
 * drop entries whose end time has passed, which keeps the list short, and changes are sent to the
 * account as one JSON record.
 */
#include <algorithm>

#include "engine/json.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "records/lobby_records.h"
#include "records/player_keys.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"

namespace Viza {

bool PlayerData_Notice::HasNotice() {
  const ImageNotice& notice = TitleData::instance().notice().imageNotice;
  // An inactive notice ends the check here, so nothing is removed or saved.
  return notice.Activated() && !CheckReadNotice(notice);
}

bool PlayerData_Notice::CheckReadNotice(const ImageNotice& notice) {
  // Saves only after a removal, so that repeated checks don't each send a request.
  if (RemoveEndedNotices()) Save();
  return std::ranges::count(readNotices, notice.cloudSprite, &ReadNoticeEntry::name) > 0;
}

void PlayerData_Notice::Read(const ImageNotice& notice) {
  // Runs before the search because erasing would invalidate the iterator. Its result isn't needed,
  // as Save follows anyway.
  RemoveEndedNotices();
  auto entry = std::ranges::find(readNotices, notice.cloudSprite, &ReadNoticeEntry::name);
  if (entry == readNotices.end()) entry = readNotices.insert(entry, {.name = notice.cloudSprite});
  entry->readTimestamp = TimeHelper::NowTimestamp();
  entry->endTimestamp = notice.EndTimestamp();
  Save();
}

/// Removes ended notices from `readNotices`. Returns whether any were removed.
bool PlayerData_Notice::RemoveEndedNotices() {
  const int now = TimeHelper::NowTimestamp();
  return std::erase_if(readNotices,
                       [now](const ReadNoticeEntry& entry) { return entry.endTimestamp < now; }) > 0;
}

void PlayerData_Notice::Save() const {
  // A failure is only logged, and the local list keeps its changes.
  AccountClient::Instance().Send(UpdateUserData{{{std::string(PlayerDataKey::notice), WriteJson(*this)}}}, {},
                                 [](const AccountError& error) { LogError(error.GenerateErrorReport()); });
}

}  // namespace Viza
