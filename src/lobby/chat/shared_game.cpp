#include "lobby/chat/shared_game.h"

#include "core/popups/alert_popup.h"
#include "core/scenes/spotlight.h"
#include "lobby/clan/clan_room.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "player/session/match_helper.h"
#include "player/session/online_manager.h"
#include "popups/modes/matching_popup.h"
#include "rules/constants.h"
#include "texts/texts.h"

namespace Viza {

/// Closing the popup steps back.
static Routine SharedGameMatchAsync(ShareGameMessage invitation, Ref<MatchingPopup> popup) {
  MatchHelper::SetSharedGameJoiner();
  const auto join = MatchHelper::instance()->JoinWithRoomId(
      invitation.gameMode, invitation.dungeonId, 0, invitation.roomId, Constants::maxClanRoomJoinRetryCount);
  co_await Until{[join, popup] { return !join->StillGoing() || !popup || !popup->IsOpened(); }};
  if (join->State == MatchAsyncOperation::Status::Completed) co_return;  // the battle comes
  MatchHelper::ResetSharedGameJoiner();
  OnlineManager::instance->CancelMatch();
  if (join->StillGoing()) co_return;
  if (join->State == MatchAsyncOperation::Status::JoinFailed)  // nobody needs to try again
    ChatManager::instance()->SendShareGameCancel(invitation.gameMode, invitation.roomId, invitation.GetId());
  popup->Close();
  AlertPopup::Open(Texts::failToJoinFriendRoomTitle(), Texts::failToJoinFriendRoomText());
}

static bool HasTicketFor(GameMode mode) {
  const PlayerData& player = PlayerData::instance();
  if (mode == GameMode::Coop) return player.CoopAdmissionTickets() > 0;
  return mode != GameMode::Dungeon || player.DungeonHearts() > 0;
}

void JoinSharedGame(const ShareGameMessage& invitation) {
  if (ClanRoom::Current())
    return AlertPopup::Open(Texts::playInClan(), Texts::error_alreadyCreatedClanRoom());
  if (!HasTicketFor(invitation.gameMode))
    return AlertPopup::Open(
        invitation.gameMode == GameMode::Coop ? Texts::popupPreMatchingTitleCoopMode() : Texts::dungeonMode(),
        Texts::alertPopupFailedWithTicket());
  BaseScene& scene = *Spotlight::sceneCommand();
  MatchingPopup& popup = scene.OpenPopup<MatchingPopup>([](MatchingPopup& matching) {
    matching.SetupText();
    matching.SetEstimatedTime(5);
  });
  scene.Start(SharedGameMatchAsync(invitation, &popup));
}

}  // namespace Viza
