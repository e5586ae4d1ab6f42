// Surrendering in the battle scenes, and closing the program during a battle.
#include "battle/scene/game_scene.h"
#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/yes_no_popup.h"
#include "engine/format.h"
#include "engine/log.h"
#include "online/rooms/room_client.h"
#include "player/changes/player_cache.h"
#include "player/player_progress.h"
#include "player/session/rejoin_info.h"
#include "rules/dungeons/dungeon_rule.h"
#include "rules/global_common.h"
#include "texts/battle.h"
#include "texts/common.h"

namespace Viza {

bool GameScene::HasOtherPlayerEverStalled() const {
  return battle->Opponent.Properties().Find(StringCache::StalledBattleKey) != nullptr;
}

void GameScene::CloseWhenBattleEnds(Popup& popup) {
  m_popupToCloseAtEnd = &popup;
  popup.onClose.Add(this, [this] { m_popupToCloseAtEnd = nullptr; });
}

/// Surrenders. The opponent wins, except in a game with a partner or if the opponent has stalled the battle.
void GameScene::Surrender() {
  Finish(battle->IsCoopLike() || HasOtherPlayerEverStalled() ? nullptr : &battle->Opponent, true);
}

/// Repeats a surrender that the room may not have received. But if a partner has already played on alone for
/// a while, the player only leaves, and the game continues.
void GameScene::RepeatSurrenderOrLeave() {
  constexpr int kMaxAwayMilliseconds = 30'000;
  const bool hasHumanPartner = battle->IsCoopLike() && !battle->Opponent.IsBot();
  const bool wasAwayTooLong = battle->GSM->GameTimestamp() - RejoinInfo::GivenUpAt > kMaxAwayMilliseconds;
  if (!hasHumanPartner || !wasAwayTooLong) return Surrender();
  // The game doesn't count until the partner has finished it.
  PlayerCache::instance().RememberLastGame(RejoinInfo::GivenUpRoom);
  LeaveGame();
}

YesNoPopup& GameScene::OpenSurrenderQuestion(std::string_view title, std::string_view body) {
  return OpenPopup<YesNoPopup>([&](YesNoPopup& popup) {
    CloseWhenBattleEnds(popup);
    popup.SetPopup(title, body, {}, {}, true);
    popup.onYes.Add(this, [this] {
      if (IsFirstBattleMatch()) AppService::Tracking().Event("Tutorial_Match_Gave_up");
      AppService::Tracking().Event("act_game_surrender",
                                   {{"opponent", std::string(NameOf(battle->Opponent.owner))}});
      Surrender();
    });
  });
}

/// Whether the partners get tickets if they surrender now.
static bool WouldEarnTickets(const Battle& battle) {
  const int beganAt = battle.GSM->gameStateInfo.startRoomServerTimestamp;
  return battle.MillisecondsSince(beganAt) >= DungeonRule::kMinGameMilliseconds &&
         !GameModeHelper::IsFullRewardQuorinChestTicket();
}

YesNoPopup& GameScene::AskToSurrender() {
  if (HasOtherPlayerEverStalled())
    return OpenSurrenderQuestion(Texts::notificationTitle(), Texts::battleHeldUpText());
  if (!battle->IsCoopLike()) return OpenSurrenderQuestion(Texts::surrenderTitle(), Texts::surrenderDesc());
  std::string_view body = Texts::coopSurrenderDesc();
  if (!WouldEarnTickets(*battle)) body = body.substr(0, body.find('\n'));  // the second line is about rewards
  return OpenSurrenderQuestion(Texts::coopSurrenderTitle(), body);
}

void GameScene::ShowSurrenderPopup() {
  if (battle->GSM->IsEndSquenceState()) return LogError("already ended");
  const bool isTooEarly = battle->GSM->gameStateInfo.waveRound < FirstSurrenderWave();
  if (!isTooEarly || HasOtherPlayerEverStalled()) return void(AskToSurrender());
  OpenPopup<AlertPopup>([&](AlertPopup& popup) {
    CloseWhenBattleEnds(popup);
    popup.SetTitle(Texts::coopSurrenderFailedTitle());
    popup.SetText(Format(Texts::coopSurrenderFailedDescFormat(), FirstSurrenderWave()));
  });
}

/// Whether the player would lose a running online battle by closing the program. They would if the server
/// runs in the same program, because the server then can't keep their place.
bool GameScene::WouldQuitEndBattle() const {
  const GameStateMachine& phases = *battle->GSM;
  const bool isOver = phases.IsEndSquenceState() || battle->HasResultBeenSent();
  // Partners haven't earned anything before the first wave.
  const bool hasProgressToLose = phases.gameStateInfo.waveRound > 0 || !battle->IsCoopLike();
  return GlobalCommon::hasEmbeddedServer && !RoomClient::Instance().IsOffline() &&
         phases.gameStateInfo.loaded && !isOver && hasProgressToLose;
}

bool GameScene::RequestClose() {
  if (!WouldQuitEndBattle()) return true;
  if (m_closeConfirmation) {
    m_closeConfirmation->OnYes();
    return true;
  }
  CloseSafely(m_popupToCloseAtEnd.Get());  // the player may already have opened the surrender popup
  m_closeConfirmation = &AskToSurrender();
  m_closeConfirmation->AddLine(Texts::gameThenClosesText());
  m_closeConfirmation->onYes.Add(this, [] { AppService::instance()->Quit(); });
  m_closeConfirmation->onClose.Add(this, [this] { m_closeConfirmation = nullptr; });
  return false;
}

}  // namespace Viza
