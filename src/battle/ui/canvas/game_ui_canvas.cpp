#include "battle/ui/canvas/game_ui_canvas.h"

#include "battle/loading/battle_loading_screen.h"
#include "battle/loading/mirror_loading_screen.h"
#include "battle/scene/game_scene.h"
#include "battle/ui/canvas/canvas_parts.h"
#include "battle/ui/effects/scene_effect.h"
#include "battle/ui/results/room_result.h"
#include "engine/clock.h"
#include "online/rooms/room_client.h"
#include "player/changes/player_cache.h"
#include "player/session/rejoin_info.h"

namespace Viza {

REGISTER_COMPONENT(GameUICanvas);

void GameUICanvas::Bind(Battle& newBattle) {
  battle = &newBattle;
  if (newBattle.gameMode == GameMode::Battle || newBattle.gameMode == GameMode::Random)
    BindHPUI(newBattle.Player, newBattle.Opponent);
}

void GameUICanvas::BindHPUI(Player& me, Player& opponent) {
  me.OnPlayerDamaged.Add(screenUIPlayerHitEffect.Get(), &ScreenUIHitEffect::OnHit);
  me.OnPlayerDamaged.Add(playerHP.Get(), &PlayerHP::OnDamaged);
  if (SceneEffect* effect = SceneEffect::Find())
    for (Player* king : {&me, &opponent}) king->OnPlayerDamaged.Add(effect, &SceneEffect::OnPlayerHit);
  opponent.OnPlayerDamaged.Add(opponentHP.Get(), &PlayerHP::OnDamaged);
  opponent.OnPlayerDamaged.Add(screenUIOpponentHitEffect.Get(), &ScreenUIHitEffect::OnHit);
}

void GameUICanvas::Init() {
  m_state = State::Battle;
  opponentInfo->Bind(battle->Opponent);
  if (gameGuide) gameGuide->Init();
}

void GameUICanvas::SetIntro() { animator->SetTrigger("IntroGame"); }

void GameUICanvas::HideLoadingScreen() {
  if (BattleLoadingScreen::IsValueCreated()) BattleLoadingScreen::instance()->SetBattleReady(true);
  if (MirrorLoadingScreen::IsValueCreated()) MirrorLoadingScreen::instance()->SetBattleReady(true);
}

/// Returns when the member sent their last ping, on the room's clock. 0 if there is no member or no ping.
static int GetLastPingTime(const RoomMember* member) {
  return member ? Heartbeat::GetPlayerPing(*member).reportedAt : 0;
}

/// While the opponent is disconnected, stores the time of their last ping.
void GameUICanvas::UpdatePingBeforeAbsence() {
  const RoomMember* opponent = battle->Opponent.photonPlayer.Get();
  if (!opponent || opponent->IsInactive()) m_lastPingBeforeAbsence = GetLastPingTime(opponent);
}

/// Whether the opponent's last ping is more than two seconds old. Clients report their ping several times a
/// second, so the opponent's board is out of date too. Returns false while the opponent is disconnected, and
/// until their first ping after that.
bool GameUICanvas::IsOpponentStalled() const {
  constexpr int kStalledMilliseconds = 2'000;
  const int lastPingAt = GetLastPingTime(battle->Opponent.photonPlayer.Get());
  return lastPingAt != m_lastPingBeforeAbsence &&
         World::Current().GetClock().RoomMilliseconds() - lastPingAt > kStalledMilliseconds;
}

void GameUICanvas::OnFrame() {
  if (m_state == State::Loading || !battle) return;
  const int seconds = battle->heartbeat.SecondsUntilResume();
  UpdatePingBeforeAbsence();
  const bool isWaiting = IsOpponentStalled() && !battle->Result();
  opponentDisconnectedToast->Update(seconds == 0 && isWaiting ? DisconnectedToast::kUnknownTime : seconds);
  CatchAndLog("battle screens", [&] { UpdateScreens(); });
}

void GameUICanvas::UpdateScreens() {
  const GameStateInfo& info = battle->GSM->gameStateInfo;
  if (info.gameState > GameState::Ending) return;
  if (info.loaded || battle->Result()) HideLoadingScreen();  // the battle can also end while it is loading
  if (info.waveRound >= 1) {
    ShowPhaseScreens();
  } else if (readyScreen && info.loaded) {
    readyScreen->Object().SetActive(true);
  }
  if (battle->Result()) ShowEnding();  // doesn't wait for the master's phase `Ending`, which may not arrive
}

void GameUICanvas::ShowEnding() {
  if (m_state != State::Battle) return;
  const GameResultInformation game = GetResultFor(battle->Player);
  if (game.isDraw) return ProcessGameResult();  // neither king fires a last shot
  StartEndSequence({.PlayerKing = battle->Player.KingType,
                    .OpponentKing = battle->Opponent.KingType,
                    .IsPlayerWin = game.isWin});
}

static void CloseIfOpen(const Ref<IngameScreen>& screen) {
  if (screen && screen->Object().IsSelfActive()) screen->Close();
}

void GameUICanvas::ShowPhaseScreens() {
  const GameStateInfo& info = battle->GSM->gameStateInfo;
  const auto show = [](const Ref<IngameScreen>& screen) {
    if (screen) screen->Object().SetActive(true);
  };
  CloseIfOpen(readyScreen);
  if (info.gameState == GameState::SelectingBoss && info.currentStateProgress >= PhaseStep::Announced)
    return show(waveStartScreen);
  if (info.gameState == GameState::Boss && info.currentStateProgress == PhaseStep::Announced)
    return show(bossEmergenceScreen);
  StartCentreAnimation();
  CloseIfOpen(waveStartScreen);
  CloseIfOpen(bossEmergenceScreen);
}

void GameUICanvas::StartCentreAnimation() {
  if (centerAnimator) centerAnimator->SetBool("start", true);
}

void GameUICanvas::StartEndSequence(const EndSequenceParameter& endParameter) {
  m_state = State::EndingSequence;
  EndParameter = endParameter;
  animator->SetTrigger("GameEnd");
}

void GameUICanvas::PlayEndSequenceAnimation() {
  if (SceneEffect* effect = SceneEffect::Find()) effect->SetOutro();
  if (endingSequenceScreen) endingSequenceScreen->SetupAndPlay(EndParameter);
}

void GameUICanvas::ProcessGameResult() {
  if (m_state == State::Result || !battle->Result()) return;
  StartCentreAnimation();
  m_state = State::Result;
  if (!battle->GSM->IsCompleteEndState()) battle->GSM->SetGameStateEndCompletly();
  if (GameScene* scene = GameScene::Instance()) scene->IsResultStage = true;
  PlayerCache::instance().ProcessGameResult(GetResultFor(battle->Player));
  RejoinInfo::Room = "";  // there is no battle left to rejoin
  resultScreen->SetActive(true);
}

}  // namespace Viza
