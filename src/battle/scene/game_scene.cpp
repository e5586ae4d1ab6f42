#include "battle/scene/game_scene.h"

#include "battle/scene/battle_music.h"
#include "battle/scene/share_result.h"
#include "battle/scene/wave_report.h"
#include "battle/ui/battle_panel.h"
#include "battle/ui/canvas/game_ui_canvas.h"
#include "battle/ui/effects/scene_effect.h"
#include "battle/ui/field/battle_views.h"
#include "battle/ui/results/room_result.h"
#include "battle/ui/towers/gimmick_info.h"
#include "battle/ui/towers/viza_info.h"
#include "core/app_service.h"
#include "core/loading/home_loading_screen.h"
#include "core/loading/loading_screen.h"
#include "core/objects/object_pools.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "core/scenes/bridge.h"
#include "core/scenes/quorin_popup_flow.h"
#include "core/scenes/screen_off_time_controller.h"
#include "engine/device/screen.h"
#include "engine/log.h"
#include "online/rooms/room_client.h"
#include "player/backend/game_component.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/lobby/leaderboard_requests.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/current_game.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "player/session/rejoin_info.h"
#include "records/results/read_game_result.h"
#include "rules/battles/room_name.h"
#include "rules/constants/online.h"
#include "rules/for_debug.h"
#include "rules/global_common.h"
#include "rules/quests/quest_kinds.h"
#include "texts/battle.h"
#include "texts/modes.h"

namespace Viza {

REGISTER_COMPONENT(GameScene);

using SceneType = ScreenOffTimeController::SceneType;

// ---- Creation and destruction

/// Creates an offline room with the deck for test battles. Its only member is used for both sides.
static void EnterOfflineRoom(GameMode mode) {
  RoomClient& client = RoomClient::Instance();
  client.SetOffline(true);
  client.CreateRoom(RoomName{.mode = mode, .dungeon = {currentDungeonId, currentDungeonLevel}}.ToString());
  RoomTable deck;
  for (const auto& [key, value] : ForDebug::GetOfflineDeckProperties()) deck.Set(key, value);
  client.CurrentRoom()->LocalMember()->SetProperties(std::move(deck));
}

std::unique_ptr<Battle> GameScene::CreateBattle() {
  const GameType type = ForDebug::devSingleMode    ? GameType::Dev
                        : GlobalCommon::simulation ? GameType::Simulation
                                                   : GameType::Online;
  if (type != GameType::Online) EnterOfflineRoom(Mode());
  return std::make_unique<Battle>(type, Mode(), GameStateMachine::Create(Mode()));
}

/// Shows a message if the partner has given up, so that the player knows why the game is over.
static void NotifyIfPartnerSurrendered(const Battle& battle) {
  if (!battle.IsCoopLike()) return;
  const GameResultInformation game = GetResultFor(battle.Player);
  const bool hasPartnerSurrendered = game.isSurrender && !game.isWin;
  // `instance()` returns null for bots.
  ToastMessage* toast = hasPartnerSurrendered ? ToastMessage::instance() : nullptr;
  if (toast) toast->ShowMessage(Texts::partnerSurrenderedText());
}

/// Requests the current ranks of the player's daily league. The result screen uses them to show whether a win
/// has moved the player up.
static void RequestLeagueRanks(GameScene& scene) {
  if (scene.battle->gameMode != GameMode::Battle || scene.battle->gameType != GameType::Online) return;
  const PlayerData_Leaderboard& league = PlayerData::instance().leaderboard;
  if (isPlayerDataReady && !league.IsEnd())
    scene.StartRoutine(
        LeaderboardRequests::GetLocalLeaderboard(LocalLeaderboardRequestType::Rank, league.group));
}

void GameScene::OnCreated() {
  BaseScene::OnCreated();
  instance = this;
  gameUICanvas = canvas->Object().Get<GameUICanvas>();
  ScreenOffTimeController::OnSceneCreated(SceneType::GameScene);
  auto& runner = Object().Add<BattleRunner>();
  runner.battle = CreateBattle();
  battle = runner.battle.get();
  battle->dungeon = {currentDungeonId, currentDungeonLevel};
  // This key may be left over if the player has rejoined a battle instead of returning to the lobby.
  lobbyBridge->Set(SearchAgainKey, false);
  SubscribeMusicTo(*battle);
  battle->GSM->Loaded.Add(this, [this] {
    // In the tutorial, which waits for the player, the screen may turn off while the window doesn't have the
    // focus.
    SetKeepAwakeUnfocused(battle->gameType != GameType::Tutorial);
    RequestAttention();
  });
  battle->Finished.Add(this, [] { SetKeepAwakeUnfocused(false); });
  battle->GSM->WaveStarted.Add(this, [this] { OnWaveChanged(*battle); });
  battle->GSM->WaveStarted.Add(this, [this] { RequestLeagueRanks(*this); });
  battle->ResultSent.Add(this, &GameScene::ReportResult);
  battle->Aborted.Add(this, &GameScene::OnBattleAborted);
  battle->Finished.Add(this, &GameScene::TrackingBattleMatchEnd);
  battle->Finished.Add(this, &GameScene::SetLobbyReturnPage);
  battle->Finished.Add(this, [this] { NotifyIfPartnerSurrendered(*battle); });
  battle->Finished.Add(this, [this] {
    OnlineManager* session = OnlineManager::instance;
    if (session && gameUICanvas)
      session->isBattleDecided = true;  // the ending and the result screen don't need a connection
    if (m_popupToCloseAtEnd) m_popupToCloseAtEnd->Close();
    ClosePanels();
  });
  battle->Player.FirstTowerSummoned.Add(this, [this] {
    if (IsFirstBattleMatch()) AppService::Tracking().Event("Tutorial_Match_Played");
  });
  battle->GSM->Loaded.Add(this, &GameScene::ShowIntro);
  battle->GSM->Loaded.Add(this, [this] {
    std::string room;
    if (lobbyBridge->TryGet(CloseQuestionRoomKey, room) && room == std::string(RejoinInfo::Room))
      RequestClose();
  });
}

void GameScene::OnDestroyed() {
  SetKeepAwakeUnfocused(false);
  ScreenOffTimeController::OnSceneDestroyed(SceneType::GameScene);
  if (m_closeConfirmation) lobbyBridge->Set(CloseQuestionRoomKey, std::string(RejoinInfo::Room));
  BaseScene::OnDestroyed();
}

// ---- Joining the battle, and leaving it if it can't start or continue

Routine GameScene::BeginBattle() {
  lobbyBridge->Set(DontLoadTitleDataKey, false);
  if (battle->gameType == GameType::Online && isPlayerDataReady) {
    PlayerDataManager::instance().StartGame(Mode());
    if (IsFirstBattleMatch()) AppService::Tracking().Event("Tutorial_Match_Started");
  }
  if (World::Current().GetClock().RoomMilliseconds() == 0) Log("[Room] Waiting For Syncing...");
  while (World::Current().GetClock().RoomMilliseconds() == 0) co_await NextFrame{};
  if (HomeLoadingScreen* title = HomeLoadingScreen::instance()) Destroy(&title->Object());

  Room* room = RoomClient::Instance().CurrentRoom();
  const Ref<RoomMember> player = room ? room->LocalMember() : nullptr;
  const Ref<RoomMember> opponent =
      player && battle->gameType == GameType::Online ? player->NextMember() : player;
  if (!opponent) co_return OnBattleAborted();
  if (gameUICanvas) {
    gameUICanvas->Bind(*battle);
    if (auto* views = Object().GetHereOrBelow<BattleViews>()) {
      views->onDieTapped.Add(this, [this](NormalTowerBase& viza) {
        if (gameUICanvas->VizaInfo) gameUICanvas->VizaInfo->OpenWithFieldTower(viza);
      });
      views->onGimmickTapped.Add(this, [this](GimmickBase& gimmick) {
        if (gameUICanvas->GimmickInfo) gameUICanvas->GimmickInfo->OpenWithFieldGimmick(&gimmick);
      });
    }
  }

  constexpr float kLoadTimeoutSeconds = 10;
  const double startedAt = World::Current().GetClock().CappedRealTime();
  while (!Prepare()) {
    if (World::Current().GetClock().CappedRealTime() - startedAt > kLoadTimeoutSeconds)
      co_return ShowErrorAndLeave();
    co_await NextFrame{};
  }
  if (!player || !opponent) co_return OnBattleAborted();

  battle->GSM->Init();
  if (m_state != State::InBattle) co_return;
  if (!battle->Player.Init(*player) || !battle->Opponent.Init(*opponent)) co_return OnBattleAborted();
  battle->Start();
  if (gameUICanvas) gameUICanvas->Init();
  battle->OnRoomPropChanged(RoomClient::Instance().CurrentRoom()->Properties().ToTable());
  const bool isOnline = battle->gameType == GameType::Online;
  if (isOnline) RejoinInfo::Write();
  battle->Player.SetReady();
  if (isOnline && RejoinInfo::HasGivenUpCurrentBattle() && !battle->Result())
    co_return RepeatSurrenderOrLeave();

  const auto currentRoom = [] { return RoomClient::Instance().CurrentRoom(); };
  while (currentRoom() && !currentRoom()->HasBattleStarted()) co_await NextFrame{};
  if (!currentRoom()) OnBattleAborted();
}

/// Whether the player has joined a friend's room instead of opening one.
static bool IsGuestInFriendRoom() {
  const OnlineManager& session = **OnlineManager::instance;
  return session.IsWithFriend() && (!session.search || session.search->HostedRoomPassword().empty());
}

/// Handles a battle that can't start or continue, for example because the opponent has left. If it hadn't
/// begun, the lobby searches for another opponent, or opens the player's room for friends again. A guest in a
/// friend's room sees a message instead: the friend is away, or the guest's own connection has failed.
void GameScene::OnBattleAborted() {
  const RoomClient& client = RoomClient::Instance();
  const bool hasBegun = client.CurrentRoom() && client.CurrentRoom()->HasBattleStarted();
  if (hasBegun || m_state != State::InBattle || !gameUICanvas) return ShowErrorAndLeave();
  if (IsGuestInFriendRoom())
    return ShowErrorAndLeave(client.IsDisconnected() ? AbortReason::ConnectionFailed
                                                     : AbortReason::FriendAway);
  lobbyBridge->Set(SearchAgainKey, true);
  LeaveGame();
}

/// Makes the other player the master, because this client no longer runs the battle.
static void HandOverMaster() {
  Room* room = RoomClient::Instance().CurrentRoom();
  RoomMember* other = room && RoomClient::Instance().IsMaster() ? room->LocalMember()->NextMember() : nullptr;
  if (other && !other->IsInactive()) room->SetMaster(*other);
}

/// If the battle ended while the player was away, applies its result. The lobby may then show a message about
/// it. Returns false if the battle has not ended.
static bool TryApplyMissedResult() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const auto result = room ? room->Properties().Get<RoomTable>(StringCache::ResultKey) : RoomTable();
  if (result.entries.empty()) return false;
  PlayerCache& changes = PlayerCache::instance();
  changes.ProcessGameResult(ReadGameResult(result, room->Name(), room->LocalMember()->UserId(),
                                           PlayerData::instance().WinStreak()));
  RejoinInfo::AnnounceMissedResult(*changes.lastHistory);
  return true;
}

/// Shows why the battle can't start or continue. Returns to the lobby when the player closes the message.
/// Leaves without a message if the battle ended while the player was away, or if there is no interface, as
/// for bots.
void GameScene::ShowErrorAndLeave(AbortReason reason) {
  if (m_state == State::Leaving) return;
  if (!gameUICanvas || TryApplyMissedResult()) return LeaveGame();
  if (std::exchange(m_state, State::Failed) == State::Failed) return;
  Object().Get<BattleRunner>()->SetEnabled(false);  // the battle must not run behind the popup
  SetKeepAwakeUnfocused(false);
  HandOverMaster();
  GameUICanvas::HideLoadingScreen();
  const bool isFriendAway = reason == AbortReason::FriendAway;
  OpenPopup<AlertPopup>([=, this](AlertPopup& popup) {
    popup.SetTitle(isFriendAway ? Texts::failToJoinFriendRoomTitle() : Texts::failToMatchByNetworkTitle());
    popup.SetText(isFriendAway ? Texts::friendIsAwayText() : Texts::failToMatchByNetworkText());
    popup.onClose.Add(this, &GameScene::LeaveGame);
  });
}

void GameScene::ShowIntro() {
  Log("OnLoaded");
  if (gameUICanvas) gameUICanvas->SetIntro();
  if (SceneEffect* effect = SceneEffect::Find()) effect->SetIntro();
}

// ---- Frames and input

void GameScene::OnFrame() {
  const RoomMember* opponent = battle->Opponent.photonPlayer.Get();
  if (!m_botRejoinRoutine.IsRunning() && opponent && opponent->IsInactive() && battle->Opponent.IsBot() &&
      !battle->Player.IsBot())
    StartRoutine(RequestBotRejoin(), m_botRejoinRoutine);

  if (paused == battle->GSM->pause) return;
  paused = battle->GSM->pause;
  std::vector<Animator*> animators;
  if (const auto* pools = Object().GetHereOrBelow<ObjectPools>())
    pools->Object().CollectHereAndBelow(animators, true);
  for (Animator* animator : animators) animator->SetEnabled(!paused);
}

/// Requests repeatedly that a bot rejoins the battle after it has lost its connection. Bots don't rejoin by
/// themselves.
Routine GameScene::RequestBotRejoin() {
  while (battle->Opponent.photonPlayer && battle->Opponent.photonPlayer->IsInactive()) {
    if (!IsResultStage) OnlineManager::instance.Get()->RequestBotRejoin();
    co_await Seconds{Constants::intervalRequestBotRejoin};
  }
}

/// Passes the Escape key to the top popup. Without a popup, closes the battle's own panels.
void GameScene::OnEscapeButtonClicked() {
  if (Popup* popup = GetCurrentPopup()) return popup->OnEscapeButtonClicked();
  ClosePanels();
}

void GameScene::ClosePanels() {
  std::vector<IBattlePanel*> panels;
  if (gameUICanvas) gameUICanvas->Object().CollectHereAndBelow(panels);
  for (IBattlePanel* panel : panels) panel->Close();
}

// ---- Suspending and closing the application

bool GameScene::IsWaitingForBattle() {
  const Ref<OnlineManager> session = OnlineManager::instance.Get();
  const bool hasBegun = instance && instance->battle && instance->battle->GSM->gameStateInfo.loaded;
  return (session && session->IsJoining()) || (RoomClient::Instance().CurrentRoom() && !hasBegun);
}

void GameScene::OnPauseChanged(bool isPaused) {
  RoomClient& client = RoomClient::Instance();
  if (client.IsOffline() || IsResultStage) return;
  const std::int64_t now = World::Current().GetClock().RealMilliseconds();
  if (isPaused) {
    pauseTime = now;
    OnlineManager::DisconnectIfNeeded();
  } else if (static_cast<float>(now - pauseTime) > Constants::KeepAliveInBackground * 1000) {
    client.Disconnect();  // the title screen then opens and rejoins the battle
  }
}

/// Hands the battle over to the other player when the program is closed. The server keeps this player's
/// place. If the server runs inside the program, it closes too, so a running battle is given up instead.
void GameScene::OnQuit() {
  if (RoomClient::Instance().IsOffline()) return;
  if (WouldQuitEndBattle()) return Surrender();
  OnlineManager::DisconnectIfNeeded();
}

// ---- The end of the battle

void GameScene::ReportResult(const RoomTable& result, Player& winner, bool isSurrender) {
  if (battle->gameType == GameType::Online) GameComponent::GameResult(Mode(), result);
  if (!winner.IsSharedGameJoiner() && !winner.other->IsSharedGameJoiner()) return;
  // Both players may have given up at once. Only the client whose result the room has accepted reports it to
  // the clan.
  battle->Finished.Add(this, [this, &winner, isSurrender] {
    const GameResultInformation finalResult = GetResultFor(winner);
    if (finalResult.isWin && finalResult.isSurrender == isSurrender) PostResultToClanChat(*battle, winner);
  });
}

/// Makes the lobby reopen the list of dungeons at the one that was played.
void GameScene::SetLobbyReturnPage() {
  if (Mode() == GameMode::Dungeon)
    lobbyBridge->Set(DungeonResultDataKey, QuorinPopupFlow::Played(battle->dungeon.id));
}

void GameScene::Finish(Player* winner, bool isSurrender) {
  const Room* room = RoomClient::Instance().CurrentRoom();
  if (!room || !room->HasBattleStarted())
    return LeaveGame();  // before the battle begins, leaving isn't a defeat
  if (isSurrender) {
    IsSurrender = true;
    RejoinInfo::GivenUpRoom = room->Name();
    RejoinInfo::GivenUpAt = battle->GSM->GameTimestamp();
  }
  battle->Finish(winner, isSurrender);
}

void GameScene::LeaveGame() {
  if (ForDebug::towerTest) return ReturnToTestSetup();
  Leave();
}

/// Returns from a developer's test to the scene where the test was set up.
void GameScene::ReturnToTestSetup() {
  if (std::exchange(m_state, State::Leaving) == State::Leaving) return;
  GameUICanvas::HideLoadingScreen();
  RoomClient::Instance().LeaveRoom();
  World::Current().GetStage().LoadScene("InGameBalanceReady");
}

void GameScene::Leave() {
  if (std::exchange(m_state, State::Leaving) == State::Leaving) return;
  GameUICanvas::HideLoadingScreen();
  if (ScreenEffect) ScreenEffect->SetBool("Quit", true);
  CallAfter(this, 0.4f, [this] {
    OnlineManager::instance.Get()->Leave(
        this,
        [] {
          if (LoadingScreen* screen = LoadingScreen::instance()) screen->LoadScene("MainScene");
        },
        true);
  });
}

bool GameScene::IsFirstBattleMatch() const {
  return isPlayerDataReady && Mode() == GameMode::Battle && battle->gameType != GameType::Tutorial &&
         PlayerData::instance().gameProgress.GetProgressValue(ProgressType::PvpPlayed) == 0;
}

void GameScene::TrackingBattleMatchEnd() {
  if (!isPlayerDataReady || battle->gameType != GameType::Online) return;
  if (IsFirstBattleMatch() && !IsSurrender) AppService::Tracking().Event("Tutorial_Match_End");
  const auto progress = [](ProgressType type) {
    return PlayerData::instance().gameProgress.GetProgressValue(type);
  };
  if (progress(ProgressType::LoginDaily) != 1) return;
  constexpr std::array kMatchEvents{"Complete_1st_Match", "Complete_2nd_Match", "Complete_3rd_Match",
                                    "Complete_4th_Match", "Complete_5th_or_more_Matches"};
  const std::int64_t played = std::min<std::int64_t>(progress(ProgressType::PvpPlayed), kMatchEvents.size());
  if (played > 0) AppService::Tracking().Event(kMatchEvents[static_cast<std::size_t>(played - 1)]);
}

}  // namespace Viza
