#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/content/example_content.h"
#include "engine/device/web.h"
#include "engine/format.h"
#include "fixtures/signed_in_player.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/lobby/lobby_data.h"
#include "player/player_progress.h"
#include "records/player_history.h"
#include "rules/battles/game_result_information.h"
#include "rules/global_common.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "rules/title_data_constants.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// Records the changes that the lobby would animate, such as "coins+100=150".
class PlayerChanges : public SignedInPlayer {
 protected:
  using Changes = std::vector<std::string>;

  PlayerChanges() {
    const auto note = [this](PlayerDataManager::CounterEvent& event, const char* name) {
      event.Add(&player, [this, name](const PlayerDataChangeArgument& change) {
        recordedChanges.push_back(Format("{0}+{1}={2}", name, change.addAmount, change.finalAmount));
      });
    };
    note(manager.OnCoinsChanged, "coins");
    note(manager.OnDiamondsChanged, "diamonds");
    note(manager.OnCoopTicketChanged, "tickets");
    note(manager.OnCrownsChanged, "crowns");
    note(manager.OnTrophiesChanged, "trophies");
    note(manager.OnExpChanged, "exp");
    const auto step = [this](const char* name) {
      return [this, name](int from, int to) {
        recordedChanges.push_back(Format("{0} {1}>{2}", name, from, to));
      };
    };
    manager.OnTierChanged.Add(&player, step("tier"));
    manager.OnLevelChanged.Add(&player, step("level"));
  }
  Changes RefreshAndTakeChanges(bool checkTier = true) {
    manager.Refresh(checkTier);
    return TakeChanges();
  }
  Changes TakeChanges() { return std::exchange(recordedChanges, {}); }

  PlayerDataManager& manager = PlayerDataManager::instance();
  PlayerCache& cache = PlayerCache::instance();
  Changes recordedChanges;
};

TEST_F(PlayerChanges, GainsInTheLobbyAreShownOnce) {
  EXPECT_EQ(RefreshAndTakeChanges(), Changes()) << "there is no earlier state to compare with";
  cache.UpdateCoins(100);
  cache.UpdateCoins(0);
  cache.UpdateCoins(50, {}, false, true);
  cache.UpdateCoopTickets(5);
  EXPECT_EQ(TakeChanges(), (Changes{"coins+100=100", "coins+50=100", "tickets+5=5"}));
  EXPECT_EQ(player.RewardAmounts(), 5);
  cache.UpdateCrowns(2);
  EXPECT_EQ(TakeChanges(), Changes{"crowns+2=0"}) << "this call only shows the crowns; AddCrowns counts them";
  EXPECT_EQ(RefreshAndTakeChanges(), Changes());

  currencies["CO"] = 300;
  records["ticket"] = R"({"CoopReward": 5})";
  ASSERT_TRUE(LoadAccount());
  EXPECT_EQ(RefreshAndTakeChanges(), Changes{"coins+200=300"});
}

TEST_F(PlayerChanges, DailyTicketLimitResetsWithoutTheServer) {
  LoadExampleContent();
  const int limit = TitleData::instance().constants().general.mrtpd;
  const auto midnight = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime());
  player.ticket = {.CoopTicketNextRefreshTimestamp = midnight, .RewardAmounts = limit};
  EXPECT_TRUE(GameModeHelper::IsFullRewardQuorinChestTicket());
  player.ticket.CoopTicketNextRefreshTimestamp = midnight - 24 * 3'600;  // the refresh was due last midnight
  EXPECT_FALSE(GameModeHelper::IsFullRewardQuorinChestTicket());
}

TEST_F(PlayerChanges, ABattleIsShownInTheLobby) {
  records["player"] = R"({"battle_trophy": 290})";
  ASSERT_TRUE(LoadAccount());
  manager.StartGame(GameMode::Battle);
  calledFunctions.clear();
  cache.battleTrophy = 30;
  EXPECT_EQ(RefreshAndTakeChanges(), (Changes{"tier 1>2", "trophies+30=320"}));
  EXPECT_EQ(calledFunctions, std::vector<std::string>{"checkSpecialDeal"});
  EXPECT_EQ(RefreshAndTakeChanges(), Changes());
}

TEST_F(PlayerChanges, TiersAreNotAnnouncedTwiceInARow) {
  manager.Refresh(true);
  cache.battleTrophy = 300;
  EXPECT_EQ(RefreshAndTakeChanges(false), Changes{"trophies+300=300"});
  EXPECT_EQ(RefreshAndTakeChanges(), Changes()) << "a skipped tier must not be announced later";
  cache.battleTrophy = 600;
  EXPECT_EQ(RefreshAndTakeChanges(), (Changes{"tier 2>3", "trophies+300=600"}));
  cache.battleTrophy = 1000;
  EXPECT_EQ(RefreshAndTakeChanges(), Changes{"trophies+400=1000"});
  cache.battleTrophy = 1300;
  EXPECT_EQ(RefreshAndTakeChanges(), (Changes{"tier 4>5", "trophies+300=1300"}));
}

TEST_F(PlayerChanges, LevelsAreNotAnnouncedTwiceInARow) {
  manager.Refresh(true);
  const auto setGamesPlayed = [this](int games) { player.gameProgress.Set(ProgressType::GamePlayed, games); };
  setGamesPlayed(5);
  EXPECT_EQ(RefreshAndTakeChanges(false), (Changes{"exp+5=5", "level 1>2"}));
  setGamesPlayed(10);
  EXPECT_EQ(RefreshAndTakeChanges(), Changes{"exp+5=10"});
  setGamesPlayed(20);
  EXPECT_EQ(RefreshAndTakeChanges(), (Changes{"exp+10=20", "level 3>4"}));
}

/// The server has restored a backup in which the player had played fewer games.
TEST_F(PlayerChanges, ALostLevelIsNotAnnounced) {
  player.gameProgress.Set(ProgressType::GamePlayed, 20);
  manager.Refresh(true);
  player.gameProgress.Set(ProgressType::GamePlayed, 5);
  EXPECT_EQ(RefreshAndTakeChanges(), Changes{"exp+-15=5"});
}

TEST_F(PlayerChanges, GamesCountedByTheServerAreStillShown) {
  currencies["CO"] = 500;
  ASSERT_TRUE(LoadAccount());
  player.gameProgress.Set(ProgressType::GamePlayed, 7);
  const PlayerData_History dungeon{
      .gameMode = GameMode::Dungeon, .isCompleted = true, .wonCoin = 200, .wonDiamond = 20, .earnedCrown = 3};
  for (int i = 0; i < 2; ++i) manager.RejoinedAfterGameFinished(dungeon);
  EXPECT_EQ(RefreshAndTakeChanges(), (Changes{"coins+200=500", "exp+1=7"}))
      << "the game should be shown once, without the crowns and the spent diamonds";
}

TEST_F(PlayerChanges, TheFirstChangeOfATowerCountsAsAcquired) {
  records["dices"] = R"([{"VizaType": "Fire", "ClassLevel": 4, "Count": 10}])";
  ASSERT_TRUE(LoadAccount());
  const auto note = [this](const char* what) {
    return [this, what](const TowerChangedArgument& tower) {
      recordedChanges.push_back(Format("{0} {1}", what, tower.towerType));
    };
  };
  manager.OnTowerAcquired.Add(&player, note("acquired"));
  manager.OnTowerUpdated.Add(&player, note("updated"));
  cache.UpdateSingleViza(VizaType::Fire, 2, 1);
  cache.UpdateSingleViza(VizaType::Fire, 1, 0);
  cache.UpdateSingleViza(VizaType::Web, 3, 0);
  EXPECT_EQ(recordedChanges, (Changes{"acquired Fire", "updated Fire", "acquired Web"}));
  EXPECT_EQ(player.GetTower(VizaType::Fire).Count, 13);
  EXPECT_EQ(player.GetTower(VizaType::Fire).ClassLevel, 5);
  EXPECT_EQ(player.GetTower(VizaType::Web).ClassLevel, 1);
  EXPECT_EQ(player.NormalTowers().size(), 2u);
}

TEST_F(PlayerChanges, BadgeAppearsWithEnoughTicketsForABox) {
  const auto getBadgeCount = [] {
    return AppService::UINotification().RequestCacheEach(NotificationType::QuorinBoxOpenAvailable, 0);
  };
  cache.UpdateCoopTickets(29);
  EXPECT_EQ(getBadgeCount(), 0);
  cache.UpdateCoopTickets(1);
  EXPECT_EQ(getBadgeCount(), 1);
  cache.UpdateCoopTickets(-30);
  EXPECT_EQ(getBadgeCount(), 0);
  cache.UpdatePlatinumTickets(30);
  cache.UpdateCoopTickets(1);
  EXPECT_EQ(getBadgeCount(), 1) << "the tickets of the other kind are still enough for a box";
}

/// The lobby's server calls, which are made one after the other.
class LobbyRoutine : public SignedInPlayer {
 protected:
  LobbyRoutine() {
    AddWebHandler(GlobalCommon::s3Endpoint,
                  [](const WebRequest&, const WebReplyCallback& reply) { reply(404, ""); });
  }
  static void Start() { AppService::instance()->StartRoutine(PollLobbyData(false)); }
};

TEST_F(LobbyRoutine, ContinuesAfterEachReply) {
  Start();
  RunFrames(30);
  std::erase_if(calledFunctions, [](const std::string& name) { return name.ends_with("Deal"); });
  EXPECT_EQ(calledFunctions,
            (std::vector<std::string>{"getTitleData", "updateInbox", "renewTickets", "checkGacha"}));
}

TEST_F(LobbyRoutine, ReadsTheAccountUntilItSucceeds) {
  currencies["CO"] = 700;
  errorCode = AccountErrorCode::ConnectionError;
  Start();
  RunFrames(60);
  EXPECT_EQ(player.Coins(), 0);
  errorCode = {};
  RunFrames(150);
  EXPECT_EQ(player.Coins(), 700);
}

/// At midnight there is no connection. The lobby is still waiting for its first reply when the new day causes
/// more requests. Both updates must finish once there is a connection.
TEST_F(LobbyRoutine, FinishesOverlappingUpdates) {
  errorCode = AccountErrorCode::ConnectionError;
  Start();
  AppService::instance()->StartRoutine(RefreshLobbyData(false));
  RunFrames(60);
  errorCode = {};
  RunFrames(600);
  EXPECT_EQ(std::ranges::count(calledFunctions, "checkGacha"), 2) << "both updates should finish";
}

/// At first, the account doesn't contain the last battle's result, for example because the server couldn't
/// save it. The lobby must read the account again until it contains the result.
TEST_F(LobbyRoutine, RequestsResultsThatAreCountedLate) {
  PlayerCache& cache = PlayerCache::instance();
  GameResultInformation game;
  game.gameId = "kr-1.0.0-GB-1";
  cache.ProcessGameResult(game);
  Start();
  RunFrames(50 * 300);
  EXPECT_TRUE(cache.IsLastGameMissingInAccount());
  records["history"] = WriteJson(std::vector{PlayerData_History{.gameId = game.gameId}});
  currencies["CO"] = 700;
  RunFrames(50 * 32);
  EXPECT_FALSE(cache.IsLastGameMissingInAccount());
  EXPECT_EQ(player.Coins(), 700);
}

TEST_F(LobbyRoutine, DoesNotWaitForRepliesAfterSigningOut) {
  Start();
  AccountClient::Instance().SignOut();  // pending calls still get their replies, but later calls fail
  RunFrames(30);
  EXPECT_GT(player.lastInboxRefreshed, 0);
}

}  // namespace Viza
