#include "popups/modes/entry_tickets.h"

#include <memory>

#include "engine/format.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(EntryTickets);

int EntryTickets::NextRenewal() const {
  const InventoryTicket& ticket = PlayerData::instance().ticket;
  return type == EntryTicketType::Coop ? ticket.CoopTicketNextRefreshTimestamp : ticket.dhts;
}

void EntryTickets::Show() {
  const PlayerData& player = PlayerData::instance();
  const bool isCoop = type == EntryTicketType::Coop;
  const int count = isCoop ? player.CoopAdmissionTickets() : player.DungeonHearts();
  const int most = isCoop ? Constants::MaxCoopHeart : Constants::MaxDungeonHeart;
  countText->text = Format("{0}/{1}", count, most);
  const Ticks left = TimeHelper::LeftTicks(NextRenewal());
  timeText->text = count < most && left > Ticks::zero() ? TimeHelper::ToString(left) : "";
}

Routine EntryTickets::Follow() {
  const auto isAnswered = std::make_shared<bool>(true);
  while (true) {
    Show();
    const int next = NextRenewal();
    if (next > 0 && TimeHelper::NowTimestamp() >= next) {
      *isAnswered = false;
      LobbyComponent::RenewTickets([isAnswered] { *isAnswered = true; },
                                   [isAnswered] { *isAnswered = true; });
      co_await Until{[isAnswered] { return *isAnswered; }};
      Show();
    }
    co_await Seconds{0.5f};
  }
}

}  // namespace Viza
