#include "player/backend/tickets.h"

#include "player/changes/player_cache.h"
#include "player/player_data.h"

namespace Viza {

void SetTickets(const InventoryTicket& tickets) {
  PlayerData::instance().ticket.RenewTickets(tickets);
  PlayerCache& changes = PlayerCache::instance();
  changes.coopTickets = changes.platinumTickets = changes.mirrorTickets = 0;
  changes.coopAdmission = changes.dh = changes.RewardAmounts = 0;
}

void SetCoopAdmission(int count) {
  PlayerData::instance().ticket.CoopAdmission = count;
  PlayerCache::instance().coopAdmission = 0;
}

void SetDungeonHearts(int count) {
  PlayerData::instance().ticket.dh = count;
  PlayerCache::instance().dh = 0;
}

}  // namespace Viza
