#include "popups/modes/new_nickname.h"

#include "engine/format.h"
#include "engine/random_choice.h"
#include "player/backend/ask_until_answered.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"

namespace Viza {

/// Another player may have the name already, or the services may be away for a while: then it tries another
/// one, unless only the answer was lost.
Routine SetNewNickname() {
  return AskUntilAnswered([](const auto& onAnswer, const auto& onFailed) {
    if (PlayerData::instance().player.nickname.size() >= Constants::shortestNickname) return onAnswer();
    LobbyComponent::BuyChangeNickname(
        Format("Player {0:D6}", RandomIndex(999'999)), 0,
        [onAnswer](const std::string&, bool) { onAnswer(); }, onFailed);
  });
}

}  // namespace Viza
