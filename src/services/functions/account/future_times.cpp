#include "services/functions/account/future_times.h"

#include <algorithm>

#include "records/lobby_records.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/time_helper.h"
#include "services/functions/account/start_records.h"
#include "services/functions/mail/mails.h"
#include "services/functions/tickets.h"

namespace Viza {

template <class Record, class Change>
static void EditRecord(Account& account, std::string_view key, Change&& change) {
  auto record = account.Read<Record>(key);
  change(record);
  account.Write(key, record);
}

void RepairAfterClockError(FunctionCall& call) {
  Account& account = call.account;
  for (const std::string_view offers :
       {PlayerDataKey::dailyDeal, PlayerDataKey::legend_deal, PlayerDataKey::freeDiamondDeal,
        PlayerDataKey::emoticon_deal, PlayerDataKey::hotDeal})
    account.Remove(offers);
  CreateDueDeals(call);

  const auto capTime = [](int& time, int latest) { time = std::min(time, latest); };
  EditRecord<PlayerAttendance>(account, PlayerDataKey::attendance, [&](PlayerAttendance& attendance) {
    capTime(attendance.nextRefreshTimestamp, TimeHelper::ToTimestamp(TimeHelper::NextDailyTime()));
  });
  EditRecord<InventoryTicket>(account, PlayerDataKey::ticket, [&](InventoryTicket& tickets) {
    for (int* next : {&tickets.CoopTicketNextRefreshTimestamp, &tickets.dhts})
      capTime(*next, GetNextTicketTime(call.now));
  });
  EditRecord<PlayerData_Gacha>(account, PlayerDataKey::gacha, [&](PlayerData_Gacha& gacha) {
    for (int* watched : {&gacha.quorin.adWatchedAt, &gacha.platinum.adWatchedAt}) capTime(*watched, call.now);
  });
  EditRecord<PlayerData_InAppAd>(account, PlayerDataKey::inAppAd, [&](PlayerData_InAppAd& ads) {
    for (AdvertisementBuff& buff : ads.adBuff) capTime(buff.LastActivateTimestamp, call.now);
    for (AdProductPurchaseInfo& product : ads.adStore) capTime(product.PurchasedTimestamp, call.now);
    capTime(ads.coinAdTimestamp, call.now);
  });
  RestoreUnexpiredMail(call);
}

}  // namespace Viza
