/*
 * Chooses the text that tells the player why a connection or a search for a match failed.
 * MatchProblemText looks at the search's own failure first and otherwise falls back to
 * ConnectionProblemText, which asks the account client and then the room client. The causes are
 * read from these shared objects at the moment of the call, so the text should be requested while
 * the failed attempt is still the latest one.
 */
#include "player/session/connection_problem.h"

#include "engine/format.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/backend/failure_text.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "rules/global_common.h"
#include "texts/failures.h"
#include "texts/modes.h"
#include "texts/session.h"

namespace Viza {

// With an embedded server the full disk is the player's own, so the text differs from the one
// about a remote service.
static std::string FullDiskText() {
  return std::string(GlobalCommon::hasEmbeddedServer ? Texts::diskFullText() : Texts::servicesFullText());
}

std::string OfflineText(bool isServerSilent) {
  const std::string text(Texts::connectionProblemPopupText());
  if (!isServerSilent) return text;
  return Format(Texts::serverDoesntAnswerText(), *GlobalCommon::webEndpoint) + "\n\n" + text;
}

std::string ConnectionProblemText(std::string_view defaultText) {
  const AccountErrorCode refusal = AccountClient::Instance().LoginOrServiceError();
  // Refusals by the account service are handled before the embedded server and the rooms, because
  // they name a definite cause and can occur in both setups.
  if (refusal == AccountErrorCode::TooManyAccounts) return std::string(Texts::tooManyNewPlayersText());
  if (refusal == AccountErrorCode::NothingSaved) return FullDiskText();
  if (IsVersionConflict(refusal)) return std::string(FailureText(NameOf(refusal)));
  if (GlobalCommon::hasEmbeddedServer)
    // The server is part of this program, so there is no connection.
    return std::string(Texts::alertPopupFailedWithUnknown());
  const auto& connectError = RoomClient::Instance().GetConnectError();
  // No recorded error means that the rooms aren't known to be the cause, so the caller's text is
  // used.
  if (!connectError) return std::string(defaultText);
  return connectError->hasTooManyConnections ? std::string(Texts::tooManyGamesText())
                                             : Format(Texts::roomsDontAnswerText(), connectError->address);
}

std::string MatchProblemText(std::string_view defaultText) {
  using enum MatchFailure;
  const OnlineManager* session = OnlineManager::instance;
  // Without a session or a search, Unknown leads to the default branch, so this can be called at
  // any time.
  switch (session && session->search ? session->search->failure : Unknown) {
    case FriendAway:
      return std::string(Texts::friendIsAwayText());
    case FriendLeftRoom:
      return std::string(Texts::friendIsGoneText());
    case OtherMode:
      return Format(Texts::friendPlaysOtherModeText(), session->search->friendsGameTitle);
    case TooManyRooms:
      return std::string(Texts::tooManyFriendRoomsText());
    case TooManyWrongPasswords:
      return std::string(Texts::tooManyWrongPasswordsText());
    case ServerStorageFull:
      return FullDiskText();
    default:
      return ConnectionProblemText(defaultText);
  }
}

}  // namespace Viza
