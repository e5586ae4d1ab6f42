#include "player/session/connection_problem.h"

#include "engine/format.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/session/online_manager.h"
#include "rules/global_common.h"
#include "texts/texts.h"

namespace Viza {

std::string ConnectionProblem(std::string_view otherwise) {
  const AccountErrorCode refusal = AccountClient::Instance().LoginError();
  if (refusal == AccountErrorCode::TooManyAccounts) return std::string(Texts::tooManyNewPlayersText());
  const OnlineManager* session = OnlineManager::instance;
  if (refusal == AccountErrorCode::NothingSaved || (session && session->areServicesFull))
    return std::string(GlobalCommon::answersItself ? Texts::diskFullText() : Texts::servicesFullText());
  if (GlobalCommon::answersItself)
    return std::string(Texts::alertPopupFailedWithUnknown());  // there is no line
  if (session && session->joinFailure == RoomFailure::TooMany)
    return std::string(Texts::tooManyFriendRoomsText());
  const auto& obstacle = RoomClient::Instance().Obstacle();
  if (!obstacle) return std::string(otherwise);
  return obstacle->isCrowd ? std::string(Texts::tooManyGamesText())
                           : Format(Texts::roomsDontAnswerText(), obstacle->address);
}

}  // namespace Viza
