#pragma once
#include <memory>

#include "player/backend/lobby_component.h"
#include "player/backend/renewal_pace.h"

namespace Viza {

/// Asks for the player's new tickets once their time has come: one question at a time.
class TicketRenewal {
 public:
  /// `nextTime` in Unix seconds; 0 when it isn't known.
  void Check(int nextTime) {
    if (nextTime <= 0 || *m_isAsking || !m_pace.IsTimeToAsk(nextTime)) return;
    *m_isAsking = true;
    const auto answered = [isAsking = m_isAsking] { *isAsking = false; };
    LobbyComponent::RenewTickets(answered, answered);
  }

 private:
  RenewalPace m_pace;
  std::shared_ptr<bool> m_isAsking = std::make_shared<bool>(false);
};

}  // namespace Viza
