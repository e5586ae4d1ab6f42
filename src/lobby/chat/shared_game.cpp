#include "lobby/chat/shared_game.h"

#include "core/popups/alert_popup.h"
#include "core/scenes/spotlight.h"
#include "lobby/clan/clan_room.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "player/session/match_helper.h"
#include "popups/modes/dungeon_matching_popup.h"
#include "popups/modes/matching_popup.h"
#include "popups/modes/quorin_coop_mode.h"
#include "rules/constants/online.h"
#include "texts/clans.h"
#include "texts/failures.h"
#include "texts/modes.h"
#include "texts/session.h"

namespace Viza {

/// Joins the room of the invitation, and shows the reason if that fails. `isWanted` becomes false when
/// `popup` is closed.
static Routine SharedGameMatchAsync(ShareGameMessage invitation, Ref<MatchingPopup> popup,
                                    std::shared_ptr<bool> isWanted) {
  MatchHelper::SetSharedGameJoiner();
  const auto showAwayNotice = [popup] { popup->SetNotice(Texts::friendIsAwayText()); };
  const auto joinOperation = MatchHelper::instance()->JoinWithRoomId(
      invitation.gameMode, invitation.dungeonId, 0, invitation.roomId, Constants::maxClanRoomJoinRetryCount,
      popup.Get(), showAwayNotice);
  co_await Until{[joinOperation, isWanted] { return !joinOperation->IsRunning() || !*isWanted; }};
  if (joinOperation->State == MatchAsyncOperation::Status::Completed) co_return;  // the battle begins
  MatchHelper::instance()->Cancel();
  if (!*isWanted) co_return;
  using Status = MatchAsyncOperation::Status;
  const bool isRoomFull = joinOperation->State == Status::RoomFull,
             isFriendAway = joinOperation->isFriendAway,
             wasPasswordIgnored = joinOperation->hasTooManyWrongPasswords;
  if (isRoomFull ||
      // The host has probably left, so other members needn't try
      (joinOperation->State == Status::JoinFailed && !isFriendAway && !wasPasswordIgnored))
    ChatManager::instance()->SendShareGameCancel(invitation.gameMode, invitation.roomId, invitation.GetId());
  popup->Close();
  AlertPopup::Open(Texts::playInClan(), isRoomFull           ? Texts::sharedGameIsTaken()
                                        : isFriendAway       ? Texts::friendIsAwayText()
                                        : wasPasswordIgnored ? Texts::tooManyWrongPasswordsText()
                                                             : Texts::notYetTryLater());
}

static bool CanPayFor(GameMode mode) {
  if (mode == GameMode::Coop) return QuorinCoopMode::HasAdmission();
  return mode != GameMode::Dungeon || PlayerData::instance().DungeonHearts() > 0;
}

void JoinSharedGame(const ShareGameMessage& invitation) {
  if (ClanRoom::Current())
    return AlertPopup::Open(Texts::playInClan(), Texts::error_alreadyCreatedClanRoom());
  if (invitation.gameMode == GameMode::Dungeon && DungeonMatchingPopup::IsLocked(invitation.dungeonId))
    return DungeonMatchingPopup::OpenLocked(invitation.dungeonId, 0);
  if (!CanPayFor(invitation.gameMode))
    return AlertPopup::Open(
        invitation.gameMode == GameMode::Coop ? Texts::popupPreMatchingTitleCoopMode() : Texts::dungeonMode(),
        Texts::alertPopupFailedWithTicket());
  BaseScene& scene = *Spotlight::sceneCommand();
  const auto isWanted = std::make_shared<bool>(true);
  MatchingPopup& popup = scene.OpenPopup<MatchingPopup>([&](MatchingPopup& matching) {
    matching.SetupText(invitation.gameMode);
    matching.SetEstimatedTime(5);
    matching.onClose.Add(&scene, [isWanted] { *isWanted = false; });
  });
  scene.StartRoutine(SharedGameMatchAsync(invitation, &popup, isWanted));
}

}  // namespace Viza
