#pragma once
#include "engine/world.h"
#include "player/backend/lobby_component.h"
#include "player/backend/renewal_pace.h"

namespace Viza {

/// Asks for the player's new tickets once their time has come: one question at a time, whatever counters are
/// open.
class TicketRenewal {
 public:
  /// `nextTime` in Unix seconds; 0 when it isn't known.
  void Check(int nextTime) {
    if (nextTime <= 0 || s_isAsking || !m_pace.IsTimeToAsk(nextTime)) return;
    s_isAsking = true;
    const auto answered = [] { s_isAsking = false; };
    LobbyComponent::RenewTickets(answered, answered);
  }

 private:
  static inline PerWorld<bool> s_isAsking = false;
  RenewalPace m_pace;
};

}  // namespace Viza
