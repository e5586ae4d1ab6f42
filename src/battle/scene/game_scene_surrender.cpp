// Surrendering in the battle scenes, and closing the program during a battle.
#include "battle/scene/battle_scenes.h"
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
#include "rules/constants/battle.h"
#include "rules/dungeons/dungeon_rule.h"
#include "rules/global_common.h"
#include "rules/waves/monster_spawner.h"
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

void GameScene::AskToSurrender(std::string_view title, std::string_view body) {
  OpenPopup<YesNoPopup>([&](YesNoPopup& popup) {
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

void GameScene::AskToLeaveStalledBattle() {
  AskToSurrender(Texts::notificationTitle(), Texts::battleHeldUpText());
}

void GameScene::ShowSurrenderPopup() {
  if (battle->GSM->IsEndSquenceState()) return LogError("already ended");
  if (HasOtherPlayerEverStalled()) return AskToLeaveStalledBattle();
  AskToSurrender(Texts::surrenderTitle(), Texts::surrenderDesc());
}

void GameScene::AskToSurrenderForBoth(bool hasRewards) {
  if (battle->GSM->IsEndSquenceState()) return LogError("already ended");
  if (HasOtherPlayerEverStalled()) return AskToLeaveStalledBattle();
  if (battle->GSM->gameStateInfo.waveRound < FirstSurrenderWave())
    return void(OpenPopup<AlertPopup>([&](AlertPopup& popup) {
      CloseWhenBattleEnds(popup);
      popup.SetTitle(Texts::coopSurrenderFailedTitle());
      popup.SetText(Format(Texts::coopSurrenderFailedDescFormat(), FirstSurrenderWave()));
    }));
  std::string_view body = Texts::coopSurrenderDesc();
  if (!hasRewards) body = body.substr(0, body.find('\n'));  // the second line is about the rewards
  AskToSurrender(Texts::coopSurrenderTitle(), body);
}

/// Whether closing the program would end a running online battle. It does if the server runs in the same
/// program, because the server then can't keep the player's place.
bool GameScene::WouldQuitEndBattle() const {
  const GameStateMachine& phases = *battle->GSM;
  return GlobalCommon::hasEmbeddedServer && !RoomClient::Instance().IsOffline() &&
         phases.gameStateInfo.loaded && !phases.IsEndSquenceState();
}

bool GameScene::RequestClose() {
  const int wave = battle->GSM->gameStateInfo.waveRound;
  // Partners haven't earned anything before the first wave.
  const bool hasProgressToLose = wave > 0 || !battle->IsCoopLike();
  if (!WouldQuitEndBattle() || !hasProgressToLose) return true;
  if (m_closeConfirmation) {
    m_closeConfirmation->OnYes();
    return true;
  }
  CloseSafely(m_popupToCloseAtEnd.Get());  // the player may already have opened the surrender popup
  if (wave >= FirstSurrenderWave()) {
    ShowSurrenderPopup();
  } else {  // too early to surrender: if the player agrees, the game closes, and the battle doesn't count
    OpenPopup<YesNoPopup>([&](YesNoPopup& popup) {
      CloseWhenBattleEnds(popup);
      popup.SetPopup(Texts::surrenderTitle(), Texts::surrenderDesc(), {}, {}, true);
    });
  }
  m_closeConfirmation = dynamic_cast<YesNoPopup*>(m_popupToCloseAtEnd.Get());
  m_closeConfirmation->AddLine(Texts::gameThenClosesText());
  m_closeConfirmation->onYes.Add(this, [] { AppService::instance()->Quit(); });
  m_closeConfirmation->onClose.Add(this, [this] { m_closeConfirmation = nullptr; });
  return false;
}

void CoopScene::ShowSurrenderPopup() {
  AskToSurrenderForBoth(!GameModeHelper::IsFullRewardQuorinChestTicket());
}

void DungeonScene::ShowSurrenderPopup() {
  const int finalWave = battle->Player.MonsterManager.monsterSpawner->GetFinalWave();
  const GameStateInfo& info = battle->GSM->gameStateInfo;
  const bool isCounted =
      battle->MillisecondsSince(info.startRoomServerTimestamp) >= DungeonRule::kMinGameMilliseconds;
  const int tickets = DungeonRule::wonTicket(info.waveRound, finalWave, false);
  AskToSurrenderForBoth(isCounted && tickets > 0 && !GameModeHelper::IsFullRewardQuorinChestTicket());
}

}  // namespace Viza
