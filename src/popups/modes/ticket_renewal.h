#pragma once
#include <memory>

#include "player/backend/lobby_component.h"
#include "rules/time_helper.h"

namespace Viza {

/// Asks for the player's new tickets once their time has come: one question at a time, and again after a
/// failure.
class TicketRenewal {
 public:
  /// `nextTime` in Unix seconds; 0 when it isn't known.
  void Check(int nextTime) {
    if (nextTime <= 0 || TimeHelper::NowTimestamp() < nextTime || *m_isAsking) return;
    *m_isAsking = true;
    const auto answered = [isAsking = m_isAsking] { *isAsking = false; };
    LobbyComponent::RenewTickets(answered, answered);
  }

 private:
  std::shared_ptr<bool> m_isAsking = std::make_shared<bool>(false);
};

}  // namespace Viza
