#include "lobby/scene/main_scene.h"

#include "core/device/prefs.h"
#include "core/loading/home_loading_screen.h"
#include "core/loading/loading_screen.h"
#include "core/loading/progress_loading_screen.h"
#include "core/platform/push_messaging_manager.h"
#include "core/popups/toast_message.h"
#include "core/scenes/bridge.h"
#include "core/scenes/scene_scheduler.h"
#include "core/scenes/screen_off_time_controller.h"
#include "core/scenes/spotlight.h"
#include "core/sound/background_music.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/outcome.h"
#include "engine/world_ref.h"
#include "lobby/battle/battle_panel.h"
#include "lobby/clan/clan_room.h"
#include "lobby/clan/guild_panel.h"
#include "lobby/counters/flying_unit.h"
#include "lobby/counters/top_bar.h"
#include "lobby/deck/deck_panel.h"
#include "lobby/offers/offers_after_game.h"
#include "lobby/quests/seven_days_mission_popup.h"
#include "lobby/scene/daily_contents.h"
#include "lobby/scene/main_cover.h"
#include "lobby/scene/main_server_checker.h"
#include "lobby/scene/navi_bar.h"
#include "lobby/scene/page_swiper.h"
#include "lobby/shop/shop_panel.h"
#include "player/backend/lobby_component.h"
#include "player/backend/quest_component.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/clans/chat_manager.h"
#include "player/guidance/guidance.h"
#include "player/lobby/lobby_data.h"
#include "player/player_data.h"
#include "player/player_data_helper.h"
#include "player/player_data_ready.h"
#include "player/session/cover_timeout.h"
#include "player/session/current_game.h"
#include "player/session/online_manager.h"
#include "popups/account/inbox_popup.h"
#include "popups/account/new_user_popup.h"
#include "popups/modes/matching_popup.h"
#include "popups/modes/new_nickname.h"
#include "popups/progression/unsealed_effect_popup.h"
#include "popups/rewards/reward_queue.h"
#include "records/quests/seven_days_mission_helper.h"
#include "rules/constants/lobby.h"
#include "rules/constants/online.h"
#include "rules/time_helper.h"

namespace Viza {

REGISTER_COMPONENT(MainScene);

using SceneType = ScreenOffTimeController::SceneType;

static WorldRef<MainScene> s_instance;
MainScene* MainScene::Instance() { return s_instance; }

/// The session; null if the scene is shown without one, as in previews.
static OnlineManager* Session() { return OnlineManager::instance; }

// ---- Life cycle

void MainScene::OnCreated() {
  BaseScene::OnCreated();
  s_instance = this;
  panelHolder->OnPageChanged = [this](PageType page) { OnPanelChanged(page); };
  panelHolder->OnPageVisible = [this](PageType page, bool visible) { OnPanelVisible(page, visible); };
  naviBar->panelHolder = panelHolder;
  topBar->OnClickFocusEvent = [this](PanelContentType section) { FocusPanelItem(section); };
  sceneScheduler = &Object().AddChild("sceneScheduler").Add<SceneScheduler>();
  serverChecker = &Object().Add<MainServerChecker>();
  subJobs = std::make_unique<MainSceneSubJobs>(*this);
  Spotlight::SetLobby(this, this);
  ScreenOffTimeController::OnSceneCreated(SceneType::MainScene);
}

void MainScene::OnStarted() {
  if (Session()) Session()->StartOrResumeSession();
  mainCover->SetOn(true, true);
  StartRoutine(StartUp(), m_startUpRoutine);
}

/// Restarts the session if the player's language has changed, because existing texts would stay in the old
/// language.
static Routine RestartOnLanguageChange(const MainScene& scene) {
  const VimoLanguage initialLanguage = PlayerData::instance().Language();
  co_await Until{[&] { return PlayerData::instance().Language() != initialLanguage && scene.IsIdle(); }};
  if (Session()) Session()->LoadResetScene("the language was changed on another device");
}

Routine MainScene::StartUp() {
  CoverTimeout timeout;
  for (timeout.Restart(); !isPlayerDataReady; co_await Seconds{0.1f}) {
    Log("@@ MainScene Started but PlayerData is not ready.");
    timeout.Update();
    if (timeout.HasExpired() && Session())
      // The title screen can explain the problem.
      co_return Session()->LoadResetScene("the player's data hasn't arrived");
  }
  // Read all values now, because a player who soon starts the next game would leave some for a later visit.
  bool searchesAgain = false;
  std::string missedBattleMessage;
  QuorinPopupFlow lastDungeon;
  lobbyBridge->TryGet(SearchAgainKey, searchesAgain);
  lobbyBridge->TryGet(MissedBattleMessageKey, missedBattleMessage);
  lobbyBridge->TryGet(DungeonResultDataKey, lastDungeon);

  if (HomeLoadingScreen* title = HomeLoadingScreen::instance()) title->SetSceneReady(1);
  if (LoadingScreen::IsValueCreated()) LoadingScreen::instance()->SetSceneReady(1);
  SealedContentsManager::instance().Init();
  LoadPanels();
  StartRoutine(RestartOnLanguageChange(*this));
  OnPanelChanged(PageType::Battle);
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->PlayMusic("Main");
  SealedContentsManager::instance().RefreshAll();
  const bool isNewPlayer = PlayerData::instance().player.nickname.size() < Constants::kMinNicknameLength;
  StartRoutine(CheckNickName());  // the lobby can be used meanwhile
  mainCover->SetOn(false, false);
  co_await Until{[this] { return mainCover->Closed(); }};
  StartRoutine(ShowRewardsAfterLoading());
  if (!searchesAgain) ReportMissedBattle(missedBattleMessage);
  if (isNewPlayer) co_await WelcomeNewPlayer();

  SetupPushAction();
  DailyContents::UpdateAndScheduleNext(*this);
  CheckWinnerBoost();
  ChangedHasNewMessage(ChatManager::instance()->HasNewMessage());
  if (searchesAgain) {  // everything else follows when this search has ended
    SearchAgain();
    co_await Until{[this] { return IsIdle() && !ProgressLoadingScreen::instance()->IsOn(); }};
  }
  co_await OpenWhatIsDue(std::move(lastDungeon));
  co_await WaitUntilIdle();
  co_await subJobs->Execute();
}

/// Shows the message about a battle that ended or was interrupted without the player, if there is one.
void MainScene::ReportMissedBattle(const std::string& message) {
  if (message.empty()) return;
  ToastMessage::instance()->ShowMessageWithSound(message);
  // The server refuses to return the ticket if the game had begun.
  if (currentGameMode == GameMode::Mirror) ReturnMirrorModeTicket();
}

/// Announces new features. If there are none, opens the list of dungeons after a dungeon, and makes offers.
/// Everything else that is due is queued for when the player is idle.
Routine MainScene::OpenWhatIsDue(QuorinPopupFlow lastDungeon) {
  const bool isFirstGuideDue = GuidanceHelper::IsFirstGuideDue();
  if (isFirstGuideDue) subJobs->AddFirstGuide();
  const auto unsealed =
      SealedContentsManager::instance().GetUnsealedContentsTypes(PlayerData::instance().GamePlayed());
  co_await AnnounceUnsealedFeatures(unsealed);
  AddUnsealedFeatures(unsealed);
  if (unsealed.empty() && !isFirstGuideDue) OffersAfterGame::CheckDeals(*this, *subJobs);
  PlayerCache::instance().ClearLastHistoryCache();  // the lobby only needs it for CheckDeals
  PlayerCache::instance().ClearPreviousBattleStageCache();
  const bool comesFromDungeon = lastDungeon.Movement != QuorinPopupMovement::None;
  if (comesFromDungeon && unsealed.empty() && !isFirstGuideDue) {
    quorinPopupFlow = std::move(lastDungeon);
    OpenQuorinModePopup([this] { AddCheckGrowthPopup(true); });
  } else if (unsealed.empty()) {
    AddCheckGrowthPopup(false);
  }

  // `levelBeforeLevelUp` is set while a level-up still has to be displayed, for example one from before the
  // last battle.
  if (const auto before = PlayerDataManager::instance().levelBeforeLevelUp)
    QueueLevelUpPopup(*before, PlayerData::instance().Level());
  subJobs->AddSubJobs(isFirstGuideDue);
}

Routine MainScene::UpdateForNewDay() {
  co_await RefreshLobbyData(false);
  DailyContents::UpdateAndScheduleNext(*this);
  subJobs->AddSubJobs(false);
}

void MainScene::QueueLevelUpPopup(int previous, int level) {
  auto& before = PlayerDataManager::instance().levelBeforeLevelUp;
  before = before.value_or(previous);
  subJobs->AddShowLevelUp(*before, level);
}

void MainScene::AddShowTierPackage() { OffersAfterGame::AddShowTierPackage(*subJobs); }
void MainScene::AddShowSupportPackageLegend1(VizaType type) {
  OffersAfterGame::AddShowSupportPackageLegend1(*subJobs, type);
}
void MainScene::AddCheckGrowthPopup(bool withoutSubjob) {
  withoutSubjob ? subJobs->OpenGrowthPopup() : subJobs->AddCheckGrowthPopup();
}

/// Shows the lobby of an example player.
void MainScene::Preview() {
  m_startUpRoutine.Stop();  // it waits for the sign-in
  PlayerData& player = PlayerData::instance();
  player.player = {.nickname = "Mira", .win_streak = 3, .battle_trophy = 1'284, .max_battle_trophy = 1'284};
  player.diamonds = 310;
  LoadPanels();
  GetPanel<DeckPanel>()->Preview();
  GetPanel<BattlePanel>()->Preview();
  PlayerDataHelper::UpdateChests(player);
  isPlayerDataReady = true;
  player.InvokePlayerDataChanged();
  mainCover->SetOn(false, true);
}

Routine MainScene::WaitForLoadingToEnd() {
  if (!LoadingScreen::IsValueCreated()) co_return;
  co_await Until{[] { return !LoadingScreen::instance()->isActive; }};
  co_await Seconds{0.9f};  // until the king and the towers of the deck have appeared
}

Routine MainScene::ShowRewardsAfterLoading() {
  co_await WaitForLoadingToEnd();
  co_await RunRewardQueue();
}

/// Waits until the gains and losses of the last battle have been shown and no popup or guide is open.
Routine MainScene::WaitUntilIdle() {
  co_await WaitForLoadingToEnd();
  co_await Until{[this] {
    return IsIdle() && !topBar->IsAnimating() && !FlyingUnit::IsAnyAnimating() && !ToastMessage::IsShown();
  }};
}

Routine MainScene::AnnounceUnsealedFeatures(std::vector<SealedContentsTypes> types) {
  if (types.empty()) co_return;
  co_await WaitUntilIdle();
  const auto confirm = [](SealedContentsTypes type) {
    auto& contents = SealedContentsManager::instance();
    if (contents.Confirm(type)) QuestComponent::UpdateUnsealed(PlayerData::instance().guidance.unsealed);
    contents.Refresh(type);
  };
  co_await OpenPopup<UnsealedEffectPopup>({}, PopupManager::kOrderInFront, 140).PlayFx(types, confirm);
}

/// Adds features that have just opened to the lobby: the clan page, the missions of the first seven days, and
/// the starter pack. Also opens the missions.
void MainScene::AddUnsealedFeatures(const std::vector<SealedContentsTypes>& types) {
  const auto has = [&](SealedContentsTypes type) { return std::ranges::count(types, type) > 0; };
  if (has(SealedContentsTypes::Clan)) {
    AddPanel<GuildPanel>(guildPanelTemplate);
    panelHolder->GoToPage(PageType::Battle, true);
  }
  if (has(SealedContentsTypes::SevenDaysMission) &&
      !SevenDaysMissionHelper::IsLimitTimeOver(PlayerData::instance().sevenDaysMission)) {
    BattlePanel* page = GetPanel<BattlePanel>();
    page->SetSevenDaysMissionButtonActiveBasedOnCheck();
    OpenPopup<SevenDaysMissionPopup>([page](SevenDaysMissionPopup& popup) {
      popup.OpenWithSetup([page] { page->SetSevenDaysMissionButtonActiveBasedOnCheck(); });
    });
  }
  if (has(SealedContentsTypes::StarterPack))
    OffersAfterGame::AddShowStarterPack(*subJobs, GetPanel<BattlePanel>()->GetShopShortcutButton());
}

/// If the player has used the winner boost, starts the wait for the next one.
void MainScene::CheckWinnerBoost() {
  if (Prefs::WinnerBoost::IsTriggered()) Prefs::WinnerBoost::ClearAndReset();
}

/// Opens the inbox when a push message reports new mail, or if one did while the game was starting.
void MainScene::SetupPushAction() {
  PushMessagingManager& push = PushMessagingManager::instance();
  // If several messages arrive at once, only the last one opens the inbox.
  const auto showNewMail = [this] { StartRoutine(ShowNewMail(), m_newMailRoutine); };
  push.InboxReceived.Add(this, showNewMail);
  const auto pushAction = push.GetPushOpenAction();
  if (pushAction && pushAction->first == PushAction::Inbox) showNewMail();
}

Routine MainScene::ShowNewMail() {
  const Outcome update;
  LobbyComponent::UpdateInbox(update.SuccessCallback(), update.FailureCallback());
  co_await update;
  // If the inbox is open, it has just been updated.
  if (GetPoups<InboxPopup>().empty()) subJobs->AddShowInbox();
}

/// Gives the player a name if they have none, as it is needed for playing.
Routine MainScene::CheckNickName() {
  if (PlayerData::instance().player.nickname.size() >= Constants::kMinNicknameLength) co_return;
  co_await Seconds{0.1f};
  co_await SetNewNickname();
}

/// Shows new players the name that they were given. Skipped if the name doesn't arrive in time.
Routine MainScene::WelcomeNewPlayer() {
  constexpr float kMaxWaitSeconds = 3;
  const Clock& clock = World::Current().GetClock();
  const double end = clock.CappedRealTime() + kMaxWaitSeconds;
  const std::string& name = PlayerData::instance().player.nickname;
  co_await Until{
      [&] { return name.size() >= Constants::kMinNicknameLength || clock.CappedRealTime() > end; }};
  if (name.size() < Constants::kMinNicknameLength) co_return;
  const Ref<NewUserPopup> popup =
      &OpenPopup<NewUserPopup>([&](NewUserPopup& opened) { opened.SetPopup(name); });
  co_await Until{[popup] { return !popup || !popup->IsOpen(); }};
}

void MainScene::OnFrame() {
  const OnlineManager* session = Session();
  if (m_matchingPopup && m_matchingPopup->IsOpen() && session && session->HasSearchLostConnection())
    OnMatchFailed();
  DailyContents::RestartSessionIfClockSetBack(*this);
}

void MainScene::OnDestroyed() {
  BaseScene::OnDestroyed();
  s_instance = nullptr;
  if (BackgroundMusic::IsValueCreated()) BackgroundMusic::instance()->LowerVolume();
  ScreenOffTimeController::OnSceneDestroyed(SceneType::MainScene);
}

// ---- Absence of the player

void MainScene::SetExitTime() {
  pauseBeginTime = TimeHelper::NowTimestamp();
  Log(Format("OnApplicationFocus : SetExitTime pauseBeginTime={0}", pauseBeginTime));
}

void MainScene::OnPauseChanged(bool paused) {
  Log(Format("OnApplicationPause : {0}", paused));
  if (paused) SetExitTime();
}

/// Restarts the session after a long absence, to load all data again.
void MainScene::OnFocusChanged(bool focus) {
  if (!focus) return SetExitTime();
  const int absenceSeconds = TimeHelper::NowTimestamp() - pauseBeginTime;
  if (pauseBeginTime == 0 || absenceSeconds < Constants::backgroundTimeLimitForReloading || !Session())
    return;
  StartRoutine(RestartSession(Format("MainScene::OnApplicationFocus {0} {1}", focus, absenceSeconds)));
}

/// Restarts the session. If the player is joining a match or has a clan room, first waits until neither is
/// the case and no popup is open.
Routine MainScene::RestartSession(std::string reason) {
  const auto isWaiting = [] { return Session()->IsJoining() || ClanRoom::Current(); };
  if (isWaiting()) co_await Until{[=, this] { return !isWaiting() && !GetCurrentPopup(); }};
  Session()->LoadResetScene(reason);
}

// ---- Pages

template <class T>
T* MainScene::AddPanel(const TemplateName& source) {
  if (T* panel = GetPanel<T>()) return panel;
  T* panel = Instantiate(source.name, &panelHolder->Object()).template Get<T>();
  if (!panel) throw std::runtime_error(source.name + " isn't a " + std::string(ClassName<T>()));
  panels.emplace_back(panel);
  panelHolder->PlacePages();
  return panel;
}

void MainScene::LoadPanels() {
  AddPanel<ShopPanel>(shopPanelTemplate);
  AddPanel<DeckPanel>(deckPanelTemplate);
  BattlePanel* battle = AddPanel<BattlePanel>(battlePanelTemplate);
  battle->OnClickBattleButton = [this] { PlayBattle(); };
  battle->OnClickCoopButton = [this] { OpenQuorinModePopup(); };
  if (SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::Clan).Confirmed())
    AddPanel<GuildPanel>(guildPanelTemplate);
}

bool MainScene::AddPanelContentType(const std::string& key, BasePanel& page) {
  const bool isNew = panelContentMap.emplace(key, &page).second;
  if (!isNew) LogWarning("Duplicate panel content key in the lobby: " + key);
  return isNew;
}

PageType MainScene::CurrentPage() const { return panelHolder->CurrentPage(); }
bool MainScene::IsIdle() const {
  return !Guidance::Ongoing() && !GetCurrentPopup() && PlayerDataManager::instance().unseenGains.empty();
}

bool MainScene::CanBeTouched() const { return !panels.empty() && !mainCover->IsOn(); }

void MainScene::OnPanelChanged(PageType page) {
  topBar->SetHide(page == PageType::Guild);
  for (const Ref<BasePanel>& panel : std::vector(panels)) panel->OnPanelChanged(panel->PageType() == page);
}

void MainScene::OnPanelVisible(PageType page, bool visible) {
  for (const Ref<BasePanel>& panel : std::vector(panels))
    if (panel->PageType() == page) panel->OnPanelVisible(visible);
}

}  // namespace Viza
