#include "popups/modes/new_nickname.h"

#include <algorithm>
#include <memory>

#include "engine/format.h"
#include "engine/random_choice.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"

namespace Viza {

/// Another player may have the name already, or the services may be away for a while: then it tries another
/// one, after longer and longer pauses.
Routine SetNewNickname() {
  constexpr float kLongestPause = 8;
  const auto isAnswered = std::make_shared<bool>();
  for (float pause = 0.25f; PlayerData::instance().player.nickname.size() < 2;
       pause = std::min(2 * pause, kLongestPause)) {
    *isAnswered = false;
    LobbyComponent::BuyChangeNickname(
        Format("Player {0:D6}", RandomIndex(999'999)),
        [isAnswered](const std::string&, bool) { *isAnswered = true; }, [isAnswered] { *isAnswered = true; });
    co_await Until{[isAnswered] { return *isAnswered; }};
    if (PlayerData::instance().player.nickname.size() < 2) co_await Seconds{pause};
  }
}

}  // namespace Viza
