#include "lobby/scene/main_scene.h"

#include <gtest/gtest-spi.h>
#include <SDL.h>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/loading/progress_loading_screen.h"
#include "core/platform/web_view_helper.h"
#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/bridge.h"
#include "engine/device/application.h"
#include "engine/device/screen.h"
#include "engine/draw/label.h"
#include "engine/format.h"
#include "fixtures/games_needed_to_unlock.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/battle/battle_panel.h"
#include "lobby/clan/guild_panel.h"
#include "lobby/deck/deck_panel.h"
#include "lobby/deck/ui_deck_menu_button.h"
#include "lobby/scene/menu_box.h"
#include "lobby/scene/navi_bar.h"
#include "online/accounts/account_client.h"
#include "online/platform/push_service.h"
#include "online/rooms/room_client.h"
#include "player/backend/lobby_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/lobby/event_mode_checker.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/player_progress.h"
#include "player/session/current_game.h"
#include "player/session/online_manager.h"
#include "popups/account/inbox_popup.h"
#include "popups/modes/review_popup.h"
#include "popups/shop/buy_emoticon_popup.h"
#include "records/dungeons/dungeon_progress.h"
#include "records/inbox.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "texts/account.h"
#include "texts/failures.h"
#include "texts/lobby.h"
#include "texts/modes.h"
#include "texts/session.h"
#include "widgets/common_tooltip.h"

namespace Viza {
namespace {

class Lobby : public InTheLobby {
 protected:
  static int BadgeCount(NotificationType type, int index = 0) {
    return AppService::UINotification().RequestCacheEach(type, index);
  }
  static MainScene& Scene() { return *MainScene::Instance(); }
  void ReopenLobby() {
    world.GetStage().LoadScene("MainScene");
    Wait(1);
  }
};

/// The mailbox must open even if the lobby first shows other popups.
TEST_F(ClientWithServer, OpensTheMailboxFromANotification) {
  while (!isPlayerDataReady) Wait(0.1f);
  const Mail mail{.id = "a", .expiredAt = TimeHelper::NowTimestamp() + 100};
  ChangeRecordOnServer(PlayerDataKey::inbox, Inbox{.unread = {mail}, .read = {}, .deleted = {}});
  PushService::Data message;
  message["Inbox"] = "";
  PushService::Instance().OnMessageArrived(message);
  Wait(6);
  const auto front = [] { return Spotlight::sceneCommand()->GetCurrentPopup(); };
  for (int i = 0; i < 8 && !dynamic_cast<InboxPopup*>(front()); ++i) {
    if (front()) front()->Close();
    Wait(1);
  }
  EXPECT_TRUE(dynamic_cast<InboxPopup*>(front()));
}

TEST_F(Lobby, ReopensTheDungeonListAfterADungeon) {
  lobbyBridge->Set(DungeonResultDataKey, QuorinPopupFlow::Played("D001"));
  ReopenLobby();
  EXPECT_EQ(FrontPopupName(), "QuorinPopup");
  ReopenLobby();
  EXPECT_EQ(FrontPopupName(), "") << "the dungeons should only open once";
}

TEST_F(Lobby, AnnouncesAnUnlockedFeatureOnce) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::QuorinModeDungeon));
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  lobbyBridge->Set(DungeonResultDataKey, QuorinPopupFlow::Played("D001"));
  ReopenLobby();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "UnsealedEffectPopup");
  Wait(4);
  EXPECT_EQ(FrontPopupName(), "") << "only one popup should open";
  AuthManager::instance().RefreshPlayerData();
  Wait(0.2f);
  EXPECT_TRUE(player.guidance.AlreadyUnsealed(SealedContentsTypes::QuorinModeDungeon))
      << "the server should know that the player has seen this";
  ReopenLobby();
  EXPECT_EQ(FrontPopupName(), "");
}

/// A player who starts the next game at once misses the announcement of an unlocked feature. The feature must
/// be open on the next visit. The popup with the player's new level waits until they stay in the lobby.
TEST_F(Lobby, OpensFeaturesWhoseAnnouncementWasMissed) {
  const auto returnFromBattle = [this](int games) {
    PlayerGameProgress progress;
    progress.Set(ProgressType::GamePlayed, games);
    ChangeRecord(PlayerDataKey::gameProgress, progress);
    ReopenLobby();
  };
  PlayerDataManager::instance().OnLevelChanged.Raise(1, 2);
  Scene().PlayBattle();
  const int games = GamesNeededToUnlock(SealedContentsTypes::Clan);
  returnFromBattle(games);
  EXPECT_FALSE(Scene().GetPanel<GuildPanel>());
  Scene().PlayBattle();
  Wait(0.5f);
  ASSERT_EQ(FrontPopupName(), "MatchingPopup");
  returnFromBattle(games + 1);
  EXPECT_TRUE(Scene().GetPanel<GuildPanel>());
  Wait(5);
  EXPECT_EQ(FrontPopupName(), "LevelUpPopup");
}

TEST_F(Lobby, HasAPageForClansAsSoonAsTheyAreOpen) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::Clan));
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  ReopenLobby();
  EXPECT_FALSE(Scene().GetPanel<GuildPanel>());
  Scene().GoToInventory();
  Wait(4);
  EXPECT_TRUE(Scene().GetPanel<GuildPanel>());
  EXPECT_EQ(Scene().CurrentPage(), PageType::Battle);
  Scene().GoToClan();
  EXPECT_EQ(Scene().CurrentPage(), PageType::Guild);
}

TEST_F(Lobby, ShowsGainsBeforeAnnouncements) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::QuorinModeDungeon));
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  PlayerDataManager::instance().StartGame(GameMode::Battle);
  PlayerCache::instance().UpdateCoinsWithoutFx(90);
  // Keeps the lobby from reading the account, because the server doesn't know about this battle.
  lobbyBridge->Set(DontLoadTitleDataKey, true);
  ReopenLobby();
  EXPECT_EQ(FrontPopupName(), "") << "the coins are still flying to the counter";
  Wait(2);
  EXPECT_EQ(FrontPopupName(), "UnsealedEffectPopup");
}

TEST_F(Lobby, ShowsALossBeforeAnnouncements) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::GamePlayed, 2);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  lobbyBridge->Set(MissedBattleMessageKey, Format(Texts::battleLeftText(), -22));
  ReopenLobby();
  EXPECT_TRUE(ToastMessage::IsShown());
  Wait(3);
  EXPECT_EQ(FrontPopupName(), "") << "the player needs time to read two lines";
  Wait(3);
  EXPECT_EQ(FrontPopupName(), "UnsealedEffectPopup");
}

/// The lobby stays open for nine days, which is longer than a session with the server. It must still renew
/// the quests, the daily league and the dungeons.
TEST_F(Lobby, StaysUpToDateForDays) {
  ReopenLobby();  // afterwards, the player has a group in the daily league
  for (int day = 1; day < 10; ++day) {
    world.RunFrame(86'400);
    Wait(1);
    const int now = TimeHelper::NowTimestamp();
    EXPECT_GT(player.quest_daily->nextRefreshTimestamp, now) << day;
    EXPECT_GT(player.quest_weekly->nextRefreshTimestamp, now) << day;
    EXPECT_GT(player.leaderboard.GetEndTime(), TimeHelper::UtcNow()) << day;
    EXPECT_TRUE(TitleData::instance().dungeon().HasOngoingWeekly()) << day;
  }
}

/// The requests for the quests fail while the lobby opens. The player must be able to continue, and see the
/// quests once a repeated request succeeds.
TEST_F(Lobby, RetriesUntilTheQuestsAreLoaded) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::SevenDaysMission));
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  bool areChecksFailing = true;
  AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
    if (areChecksFailing && request.body.find("\"check") != std::string::npos) return done({});
    services.QueueRequest(std::move(request), std::move(done));
  });
  player.quest_daily.reset();
  player.quest_largeAdBox.reset();
  player.sevenDaysMission.reset();
  player.specialDeal.reset();
  ReopenLobby();
  const auto pressQuestButton = [this] {
    CallOperation(*Scene().GetPanel<BattlePanel>(), "OnQuestButtonClicked");
    Wait(0.5f);
  };
  pressQuestButton();
  EXPECT_EQ(FrontPopupName(), "");
  EXPECT_TRUE(ToastMessage::IsShown());
  areChecksFailing = false;
  Wait(5);
  pressQuestButton();
  EXPECT_EQ(FrontPopupName(), "QuestMainPopup");
  EXPECT_TRUE(player.sevenDaysMission);
  EXPECT_TRUE(player.specialDeal);
}

TEST_F(Lobby, KeepsCheckingForEvents) {
  ASSERT_FALSE(EventModeChecker::CurrentMode()) << "the server hasn't replied yet";
  *GlobalCommon::s3Endpoint = "http://back";
  AddWebHandler("http://back", [](const WebRequest&, const WebReplyCallback& reply) {
    reply(200, R"({"privateMirror": {"activatedAt": 1, "expiredAt": 2000000000}})");
  });
  Wait(65);
  EXPECT_TRUE(EventModeChecker::IsPrivateMirrorActivated());
}

TEST_F(Lobby, UpdatesTheBadgesDuringTheDay) {
  const int now = TimeHelper::NowTimestamp();
  ChangeRecord(PlayerDataKey::inbox,
               Inbox{.unread = {{.id = "a", .expiredAt = now + 15}}, .read = {}, .deleted = {}});
  InventoryTicket tickets = player.ticket;
  tickets.dh = 0;
  tickets.dhts = now + 15;
  ChangeRecord(PlayerDataKey::ticket, tickets);
  ReopenLobby();
  const int stage = DungeonHelper::GetDungeonStageIndexToPlayNext(CurrentDungeonFacts());
  EXPECT_EQ(BadgeCount(NotificationType::InboxUnread), 1);
  EXPECT_EQ(BadgeCount(NotificationType::DungeonHeartAvailable, stage), 0);
  Wait(16);
  EXPECT_EQ(BadgeCount(NotificationType::InboxUnread), 0) << "the letter has expired";
  EXPECT_EQ(BadgeCount(NotificationType::DungeonHeartAvailable, stage), 1)
      << "the player has received a heart";
}

TEST_F(Lobby, RestoresTheQuestBadgeAfterAReset) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::GamePlayed, 7);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  for (QuestDaily& quest : player.quest_daily->quests) quest.maxValue = 0;
  AppService::UINotification().Reset();  // as after a change of the language
  lobbyBridge->Set(DontLoadTitleDataKey, true);
  ReopenLobby();
  EXPECT_EQ(BadgeCount(NotificationType::NewDailyQuestCompleted), std::ssize(player.quest_daily->quests));
}

TEST_F(Lobby, ClosesTheLastSeasonAndBeginsTheNext) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::GamePlayed, 1'000);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  PlayerData_Season season = player.season;
  const int number = season.Number--;
  season.Crowns = 70;
  season.EarnedFreeRewards = {season.Crowns / TitleData::instance().season().crownsPerReward};
  ChangeRecord(PlayerDataKey::season, season);
  ReopenLobby();
  Wait(3);  // until the lobby has started the new season
  EXPECT_EQ(player.season.Number, number);
  EXPECT_EQ(player.season.Crowns, 0);
  EXPECT_FALSE(player.season.CheckedResult);
  EXPECT_EQ(BadgeCount(NotificationType::ClaimableSeasonReward), 1)
      << "the first tier doesn't need any crowns";
}

TEST_F(Lobby, CanSearchForAnOpponentAgainAfterCancelling) {
  EXPECT_GE(PlayerData::instance().player.nickname.size(), 2u) << "a player needs a name to play";
  Scene().GetPanel<BattlePanel>()->OnClickBattleButton();
  Wait(0.3f);
  ASSERT_EQ(FrontPopupName(), "MatchingPopup");
  Scene().GetCurrentPopup()->Close();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "");
  Scene().PlayBattle();
  EXPECT_EQ(FrontPopupName(), "MatchingPopup") << "a new search should be possible after a cancelled one";
}

TEST_F(Lobby, ContinuesTheSearchAfterALostConnection) {
  const auto isDisconnected = std::make_shared<bool>(false);
  RoomClient::Instance().SetConnectionFactory(
      [=, this] { return *isDisconnected ? nullptr : services.GetRooms().Connect(); });
  Scene().PlayBattle();
  Wait(2);
  ASSERT_TRUE(RoomClient::Instance().IsInRoom());
  RoomClient::Instance().Disconnect();
  Wait(3);
  EXPECT_EQ(FrontPopupName(), "MatchingPopup");
  EXPECT_TRUE(RoomClient::Instance().IsInRoom());

  *isDisconnected = true;
  RoomClient::Instance().Disconnect();
  Wait(25);
  EXPECT_EQ(FrontPopupName(), "AlertPopup") << "the search should end if the connection stays lost";
  Scene().GetCurrentPopup()->Close();
  *isDisconnected = false;
  Wait(1);
  Scene().PlayBattle();
  Wait(2);
  EXPECT_EQ(FrontPopupName(), "MatchingPopup") << "the next search should have a new connection";
}

TEST_F(Lobby, ReportsAFullDiskDuringASearch) {
  GlobalCommon::hasEmbeddedServer = true;
  Scene().PlayBattle();
  Wait(2);
  PlayFabCommunicator::ExecuteCloudScript({"testRefuseUpdates"}, {}, {}, {});
  testing::TestPartResultArray logged;  // the server logs the full disk as an error
  {
    using Reporter = testing::ScopedFakeTestPartResultReporter;
    const Reporter reporter(Reporter::INTERCEPT_ONLY_CURRENT_THREAD, &logged);
    Wait(30);
  }
  EXPECT_GT(logged.size(), 0);
  ASSERT_EQ(FrontPopupName(), "AlertPopup");
  const auto labels = AllActiveIn<Label>(Spotlight::sceneCommand()->GetCurrentPopup()->Object());
  EXPECT_TRUE(std::ranges::any_of(
      labels, [](const Label* label) { return label->text.GetDisplayedText() == Texts::diskFullText(); }));
}

TEST_F(Lobby, ShowsWhenClansAndLeaderboardsUnlock) {
  const auto left = [](SealedContentsTypes type) {
    return Format(Texts::naviBar_sealedContentsGamesLeft(), GamesNeededToUnlock(type));
  };
  std::vector<Button*> pages;
  Scene().Object().GetHereOrBelow<NaviBar>()->Object().CollectHereAndBelow(pages);
  const auto tap = [&](std::size_t page) {
    Tap(Camera::Main().WorldToScreen(pages[page]->Object().ToWorld() * Vec2{90, 0}));
    Wait(0.5f);
  };
  tap(3);
  const auto* toastLabel = ToastMessage::instance()->Object().GetHereOrBelow<Label>();
  EXPECT_EQ(toastLabel->text.GetDisplayedText(), left(SealedContentsTypes::Clan));
  EXPECT_EQ(toastLabel->Object().Parent()->scale.x, 1) << "the message should be visible";
  tap(4);
  EXPECT_EQ(toastLabel->text.GetDisplayedText(), left(SealedContentsTypes::LeagueMode));
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(Lobby, CopiesTheAddressWhenNoBrowserOpens) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  std::string address;
  SetDesktop({.openAddress = [&](const std::string& requested) {
    address = requested;
    return false;
  }});
  WebViewHelper::OpenWebView("");
  EXPECT_TRUE(ToastMessage::IsShown());
  EXPECT_EQ(FrontPopupName(), "");
  GlobalCommon::webEndpoint = "http://play.dice.example:8420";
  for (const auto& [language, name] : kValues<VimoLanguage>) {
    player.SetLanguage(language);
    WebViewHelper::OpenMostPopularDecks(12);
    ASSERT_EQ(FrontPopupName(), "AlertPopup");
    Wait(0.5f);
    std::string shown;
    for (const Label* label : AllActiveIn<Label>(Scene().GetCurrentPopup()->Object())) {
      EXPECT_FALSE(label->Overflows()) << label->text.GetDisplayedText();
      shown += label->text.GetDisplayedText();
    }
    EXPECT_NE(shown.find(Texts::openAddressYourself()), std::string::npos);
    EXPECT_NE(shown.find(*GlobalCommon::webEndpoint), std::string::npos);
    const std::unique_ptr<char, decltype(&SDL_free)> copied(SDL_GetClipboardText(), SDL_free);
    EXPECT_EQ(copied.get(), address);
    Scene().GetCurrentPopup()->Close();
    Wait(2);
  }
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  unsetenv("SDL_VIDEODRIVER");
}

TEST_F(Lobby, OpensTheShopFromTheCoinCounter) {
  Tap(FindInCanvas("TopBar/Bar/AddCoinButton"));
  EXPECT_EQ(Scene().CurrentPage(), PageType::Shop);
}

TEST_F(Lobby, RefundsTheTicketOfACancelledMirrorDuel) {
  const int tickets = PlayerData::instance().MirrorTickets();
  ASSERT_GT(tickets, 0);
  for (const float searched : {0.02f, 1.0f, 3.0f}) {
    Scene().PlayEvent(GameMode::Mirror);
    dynamic_cast<YesNoPopup*>(Scene().GetCurrentPopup())->OnYes();
    Wait(0.5f);
    ASSERT_EQ(FrontPopupName(), "MatchingPopup");
    EXPECT_EQ(PlayerData::instance().MirrorTickets(), tickets - 1);
    Wait(searched);
    Scene().GetCurrentPopup()->Close();
    Wait(2);
    EXPECT_EQ(PlayerData::instance().MirrorTickets(), tickets) << "cancelled after " << searched << " s";
    EXPECT_EQ(FrontPopupName(), "");
  }
  player.player.nickname = "";  // without a name, no match can begin
  Scene().PlayEvent(GameMode::Mirror);
  dynamic_cast<YesNoPopup*>(Scene().GetCurrentPopup())->OnYes();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "AlertPopup");
  EXPECT_EQ(player.MirrorTickets(), tickets);
}

/// The player cancels a search while the server doesn't reply. The lobby is blocked until the server replies,
/// and the player then has the ticket back.
TEST_F(Lobby, RefundsTheMirrorTicketAfterAnOutage) {
  bool isServerDown = false;
  AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
    isServerDown ? done({}) : services.QueueRequest(std::move(request), std::move(done));
  });
  const auto isLobbyBlocked = [] {
    return ProgressLoadingScreen::instance()->Object().Child(0)->IsSelfActive();
  };
  const int tickets = PlayerData::instance().MirrorTickets();
  for (const bool restartsSession : {false, true}) {
    Scene().PlayEvent(GameMode::Mirror);
    dynamic_cast<YesNoPopup*>(Scene().GetCurrentPopup())->OnYes();
    Wait(0.5f);
    isServerDown = true;
    Scene().GetCurrentPopup()->Close();
    Wait(3);
    EXPECT_TRUE(isLobbyBlocked());
    if (restartsSession) OnlineManager::instance->LoadResetScene("the player was away for long");
    isServerDown = false;
    Wait(6);
    EXPECT_FALSE(isLobbyBlocked());
    EXPECT_EQ(FrontPopupName(), "");
    if (restartsSession) {
      Scene().PlayEvent(GameMode::Mirror);
      Wait(0.5f);
      EXPECT_EQ(FrontPopupName(), "YesNoPopup")
          << "the player should get the ticket back instead of having to pay diamonds";
    }
    EXPECT_EQ(PlayerData::instance().MirrorTickets(), tickets);
  }
}

/// The opponent didn't come to the battle, so the lobby searches for another one by itself. When the player
/// cancels this search, the delayed popups must open.
TEST_F(Lobby, ShowsDelayedPopupsAfterACancelledSearch) {
  for (const GameMode mode : {GameMode::Battle, GameMode::Mirror}) {
    PlayerData_Season last = player.season;
    const int number = last.Number--;
    last.CheckedResult = true;
    ChangeRecord(PlayerDataKey::season, last);
    SetDaysToAttendanceReward(0);
    currentGameMode = mode;
    lobbyBridge->Set(SearchAgainKey, true);
    ReopenLobby();
    Wait(3);
    ASSERT_EQ(FrontPopupName(), "MatchingPopup") << "no other popup should cover the search";
    Scene().GetCurrentPopup()->Close();
    bool wasCalendarShown = false;
    for (int i = 0; i < 40; ++i) {
      Wait(0.5f);
      wasCalendarShown = wasCalendarShown || FrontPopupName() == "AttendancePopup";
      if (FrontPopupName() != "" && FrontPopupName() != "SpinnerPopup") Scene().GetCurrentPopup()->Close();
    }
    EXPECT_TRUE(wasCalendarShown);
    EXPECT_EQ(player.season.Number, number);
    PlayerDataManager::instance().OnLevelChanged.Raise(1, 2);
    Wait(0.5f);
    EXPECT_EQ(FrontPopupName(), "LevelUpPopup");
    Scene().GetCurrentPopup()->Close();
    Wait(0.5f);
  }
}

TEST_F(Lobby, RefundsTheMirrorTicketOfAnInterruptedGame) {
  const int tickets = PlayerData::instance().MirrorTickets();
  LobbyComponent::ConsumeMirrorModeTicket({}, {}, {});
  Wait(0.5f);
  ASSERT_EQ(PlayerData::instance().MirrorTickets(), tickets - 1);
  currentGameMode = GameMode::Mirror;
  lobbyBridge->Set(MissedBattleMessageKey, std::string(Texts::gameInterruptedText()));
  ReopenLobby();
  EXPECT_EQ(PlayerData::instance().MirrorTickets(), tickets);
}

/// The opponent didn't come to the battle, and the server has returned the player's ticket. The new search
/// uses a ticket again. The lobby then doesn't report the interruption.
TEST_F(Lobby, UsesATicketWhenAMirrorSearchRestarts) {
  const int tickets = PlayerData::instance().MirrorTickets();
  currentGameMode = GameMode::Mirror;
  lobbyBridge->Set(SearchAgainKey, true);
  lobbyBridge->Set(MissedBattleMessageKey, std::string(Texts::gameInterruptedText()));
  ReopenLobby();
  EXPECT_FALSE(ToastMessage::IsShown());
  EXPECT_EQ(FrontPopupName(), "MatchingPopup");
  EXPECT_EQ(PlayerData::instance().MirrorTickets(), tickets - 1);
}

TEST_F(Lobby, DropsTheOldSearchWhenANewOneBegins) {
  lobbyBridge->Set(SearchAgainKey, true);
  world.GetStage().LoadScene("MainScene");
  do RunFrames();
  while (!MainScene::Instance() || !Scene().CanBeTouched());
  Scene().OpenQuickMatchUI(GameMode::Coop, {}, 0);
  Wait(2);
  Scene().GetCurrentPopup()->Close();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(Lobby, OffersAMirrorTicketOnlyWithEnoughDiamonds) {
  InventoryTicket none = player.ticket;
  none.MirrorMode = 0;
  ChangeRecord(PlayerDataKey::ticket, none);
  for (const auto& [diamonds, answer] : {std::pair{9, "AlertPopup"}, {10, "YesNoPopup"}}) {
    Grant(RewardType::Diamond, diamonds - player.Diamonds());
    Scene().PlayEvent(GameMode::Mirror);
    Wait(0.5f);
    EXPECT_EQ(FrontPopupName(), answer);
    Scene().GetCurrentPopup()->Close();
    Wait(0.3f);
  }
}

TEST_F(Lobby, ShowsStrongPlayersALongerSearchTime) {
  const ConstantsGeneral& general = TitleData::instance().constants().general;
  const int middle = (general.minjet + general.maxjet) / 2;
  for (const int seconds : {general.minjet, middle, general.maxjet}) {
    player.player.battle_trophy = static_cast<int>(static_cast<float>(seconds) / general.jetpert + 0.5f);
    if (seconds != middle) player.player.battle_trophy += seconds == general.minjet ? -100 : 100;
    Scene().PlayBattle();
    const auto labels = AllActiveIn<Label>(Scene().GetCurrentPopup()->Object());
    const std::string expected = Format(Texts::popupMatchingEstimatedTime(), seconds);
    EXPECT_TRUE(std::ranges::any_of(labels, [&](const Label* label) {
      return label->text.GetDisplayedText() == expected;
    })) << expected;
    Scene().GetCurrentPopup()->Close();
    Wait(0.5f);
  }
}

TEST_F(Lobby, AsksBeforeQuitting) {
  for (const std::string_view popup : {"YesNoPopup", "", "YesNoPopup"}) {
    NextInput().escapeReleased = true;
    Wait(0.4f);
    EXPECT_EQ(FrontPopupName(), popup);
  }
  dynamic_cast<YesNoPopup*>(Scene().GetCurrentPopup())->OnYes();
  EXPECT_TRUE(world.GetStage().IsQuitting());
}

TEST_F(Lobby, TreatsEscapeInADialogAsNo) {
  const std::function<void()> dialogOpeners[] = {
      [&] { AlertPopup::Open("Title", "Text"); },
      [&] { Scene().OpenDiamondUsePopup("For {0}?", 50, [] { FAIL() << "Escape must not buy anything"; }); },
      [&] { Scene().OpenPopup<ReviewPopup>(); },
      [&] { Scene().OpenPopup<BuyEmoticonPopup>(); },
  };
  for (const auto& openDialog : dialogOpeners) {
    openDialog();
    EXPECT_NE(FrontPopupName(), "");
    NextInput().escapeReleased = true;
    Wait(0.4f);
    EXPECT_EQ(FrontPopupName(), "");
  }
}

TEST_F(Lobby, ShowsTheVersionInTheMenu) {
  PlayFabCommunicator::SetOverrideRevision(7);
  auto& menu = *Scene().Object().GetHereOrBelow<MenuBox>();
  menu.Show(true);
  std::vector<Label*> labels;
  menu.Object().CollectHereAndBelow(labels);
  const std::string version = Application::current->version + " (7)";
  EXPECT_TRUE(std::ranges::any_of(labels, [&](const Label* label) {
    return label->text.GetDisplayedText().find(version) != std::string::npos;
  }));
}

TEST_F(Lobby, ReturnsToTheLobbyFromEveryMenuWindow) {
  auto& menu = *Scene().Object().GetHereOrBelow<MenuBox>();
  for (const char* entry : {"OnConfigClicked", "OnNoticeClicked", "OnProfileClicked", "OnMailBoxClicked",
                            "OnHistoryClicked", "OnAttendanceClicked", "OpenAchievements"}) {
    SCOPED_TRACE(entry);
    menu.Show(true);
    CallOperation(menu, entry);
    Wait(0.6f);
    EXPECT_NE(FrontPopupName(), "");
    NextInput().escapeReleased = true;
    Wait(0.4f);
    EXPECT_EQ(FrontPopupName(), "");
    EXPECT_FALSE(menu.IsVisible());
  }
}

TEST_F(Lobby, ClosesOpenMenusBeforeAskingToQuit) {
  auto& menu = *Scene().Object().GetHereOrBelow<MenuBox>();
  auto& deck = *Scene().GetPanel<DeckPanel>();
  auto& deckMenu = *deck.Object().GetHereOrBelow<UIDeckMenuButton>();
  const std::pair<std::function<void()>, std::function<bool()>> cases[] = {
      {[&] { menu.Show(true); }, [&] { return menu.IsOpen(); }},
      {[&] {
         Scene().GoToInventory();
         deck.OnClickUseViza(VizaType::Fire);
       },
       [&] { return deck.IsUseViza(); }},
      {[&] { deckMenu.Toggle(); }, [&] { return deckMenu.IsOpen(); }},
  };
  for (const auto& [open, isOpen] : cases) {
    open();
    ASSERT_TRUE(isOpen());
    NextInput().escapeReleased = true;
    Wait(0.4f);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(FrontPopupName(), "");
  }
}

TEST_F(Lobby, HidesATooltipWithItsPopupOrScene) {
  const auto show = [this] {
    CommonTooltip::instance()->Show({0.5f, 0.5f}, SimpleCommonTooltipArgs::Create(RewardType::Coin, 500));
    Wait(0.5f);
    EXPECT_TRUE(CommonTooltip::instance()->IsShown());
  };
  Scene().OpenQuorinModePopup();
  show();
  NextInput().escapeReleased = true;
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "");
  EXPECT_FALSE(CommonTooltip::instance()->IsShown());

  show();
  world.GetStage().LoadScene("MainScene");  // as if a battle began while the player reads the tooltip
  Wait(0.1f);
  EXPECT_FALSE(CommonTooltip::instance()->IsShown());
}

/// The lobby must restart the session if the player was away for half an hour. If the lobby opened in the
/// background, getting the focus for the first time must not restart the session.
TEST_F(Lobby, RestartsOnlyAfterALongAbsence) {
  Scene().OnFocusChanged(true);
  Wait(0.1f);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
  for (const int away : {1799, 1800}) {
    ASSERT_EQ(world.GetStage().SceneName(), "MainScene");
    Scene().OnFocusChanged(false);
    world.RunFrame(static_cast<float>(away));
    Scene().OnFocusChanged(true);
    RunFrames();
  }
  EXPECT_EQ(world.GetStage().SceneName(), "HomeScene");
}

TEST_F(Lobby, KeepsTheScreenAwakeWhileOpen) {
  EXPECT_EQ(ScreenSleepTimeout(), kNeverSleeps);
  AddTemplate("scenes/Empty", "<Object/>");
  world.GetStage().LoadScene("Empty");
  RunFrames(3);
  EXPECT_EQ(ScreenSleepTimeout(), kSystemSleepTimeout);
}

}  // namespace
}  // namespace Viza
