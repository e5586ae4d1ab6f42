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

void RepairAfterClockError(FunctionCall& call) {
  Account& account = call.account;
  for (const std::string_view offers :
       {PlayerDataKey::dailyDeal, PlayerDataKey::legend_deal, PlayerDataKey::freeDiamondDeal,
        PlayerDataKey::emoticon_deal, PlayerDataKey::hotDeal})
    account.Remove(offers);
  CreateDueDeals(call);

  const auto capTime = [](int& time, int latest) { time = std::min(time, latest); };
  account.Update<PlayerAttendance>(PlayerDataKey::attendance, [&](PlayerAttendance& attendance) {
    capTime(attendance.nextRefreshTimestamp, TimeHelper::ToTimestamp(TimeHelper::NextDailyTime()));
  });
  account.Update<InventoryTicket>(PlayerDataKey::ticket, [&](InventoryTicket& tickets) {
    for (int* next : {&tickets.CoopTicketNextRefreshTimestamp, &tickets.dhts})
      capTime(*next, GetNextTicketTime(call.now));
  });
  account.Update<PlayerData_Gacha>(PlayerDataKey::gacha, [&](PlayerData_Gacha& gacha) {
    for (int* watched : {&gacha.quorin.adWatchedAt, &gacha.platinum.adWatchedAt}) capTime(*watched, call.now);
  });
  account.Update<PlayerData_InAppAd>(PlayerDataKey::inAppAd, [&](PlayerData_InAppAd& ads) {
    for (AdvertisementBuff& buff : ads.adBuff) capTime(buff.LastActivateTimestamp, call.now);
    for (AdProductPurchaseInfo& product : ads.adStore) capTime(product.PurchasedTimestamp, call.now);
    capTime(ads.coinAdTimestamp, call.now);
  });
  RestoreUnexpiredMail(call);
}

}  // namespace Viza
