#include "popups/modes/new_nickname.h"

#include "engine/format.h"
#include "engine/random_index.h"
#include "online/accounts/account_error.h"
#include "player/backend/failure_text.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"

namespace Viza {

static PerWorld<std::string> s_lastFailure;

static bool HasNickname() {
  return PlayerData::instance().player.nickname.size() >= Constants::kMinNicknameLength;
}

std::string_view NicknameErrorOr(std::string_view defaultText) {
  const bool serverCannotSave = *s_lastFailure == NameOf(AccountErrorCode::NothingSaved);
  return !HasNickname() && serverCannotSave ? FailureText(*s_lastFailure) : defaultText;
}

/// Requests random names until the player has one. Each attempt first checks the player's data, because the
/// server may have saved a name although its reply was lost.
Routine SetNewNickname() {
  return RunWithRetries([](const RequestCallback& end) {
    if (HasNickname()) return end(RequestResult::Succeeded);
    LobbyComponent::BuyChangeNickname(
        Format("Player {0:D6}", RandomIndex(999'999)), 0,
        [end](const std::string&, bool) { end(RequestResult::Succeeded); },
        [end](const std::string& reason) {
          s_lastFailure = reason;
          end(RequestResult::NoReply);
        });
  });
}

}  // namespace Viza
