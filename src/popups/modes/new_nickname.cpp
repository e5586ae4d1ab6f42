#include "popups/modes/new_nickname.h"

#include <memory>

#include "engine/format.h"
#include "engine/random_choice.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"

namespace Viza {

/// Another player may have the name already, or the service may be busy: then it tries another one.
Routine SetNewNickname() {
  constexpr int kMostTries = 7;
  const auto isAnswered = std::make_shared<bool>();
  for (int i = 0; i < kMostTries && PlayerData::instance().player.nickname.size() < 2; ++i) {
    *isAnswered = false;
    LobbyComponent::BuyChangeNickname(
        Format("Player {0:D6}", RandomIndex(999'999)),
        [isAnswered](const std::string&, bool) { *isAnswered = true; }, [isAnswered] { *isAnswered = true; });
    co_await Until{[isAnswered] { return *isAnswered; }};
  }
}

}  // namespace Viza
