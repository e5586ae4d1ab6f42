#include "lobby/battle/battle_panel.h"

#include "core/components/disabled_button_feedback.h"
#include "core/scenes/bridge.h"
#include "engine/ui/button.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/battle/battle_button.h"
#include "lobby/battle/quorin_button.h"
#include "lobby/counters/flying_unit.h"
#include "lobby/ranking/leaderboard_bubble.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/navi_buttons.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/lobby/leaderboard_requests.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "popups/trophies/trophy_reward_button.h"
#include "records/quests/seven_days_mission_helper.h"
#include "rules/battles/coop_rule.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/ranking.h"
#include "texts/text_formats.h"

namespace Viza {
namespace {

class BattlePage : public InTheLobby {
 protected:
  std::string Text(std::string_view path) { return FindInCanvas(path).Get<Label>()->text.GetDisplayedText(); }
  void UnlockAllFeatures() {
    player.AddProgress(ProgressType::GamePlayed, 50);
    SealedContentsManager::instance().Init();
    SealedContentsManager::instance().RefreshAll();
  }
  std::string ShownTrophies() { return Text("TopBar/Bar/TrophyButton/Label"); }
};

TEST_F(BattlePage, ShowsTheRewardsOfTheLastBattle) {
  const int before = PlayerData::instance().BattleTrophy(), coins = PlayerData::instance().Coins();
  PlayerDataManager::instance().StartGame(GameMode::Battle);
  PlayerCache::instance().battleTrophy += 30;
  PlayerCache::instance().UpdateCoinsWithoutFx(90);
  const int level = player.Level();
  while (player.Level() == level) player.AddProgress(ProgressType::GamePlayed, 1);
  // Prevents the lobby from loading the account again, because the server doesn't know about this battle.
  lobbyBridge->Set(DontLoadTitleDataKey, true);
  world.GetStage().LoadScene("MainScene");
  RunFrames(5);
  EXPECT_LT(std::stoi(ShownTrophies()), before + 30);
  EXPECT_EQ(Text("TopBar/Bar/AddCoinButton/Label"), Texts::GetCommonInt(coins, true));
  Wait(4);
  EXPECT_EQ(ShownTrophies(), std::to_string(before + 30));
  EXPECT_EQ(Text("TopBar/Bar/AddCoinButton/Label"), Texts::GetCommonInt(coins + 90, true));
  Wait(3);
  EXPECT_EQ(AllActiveIn<Label>(FindInCanvas("TopBar/Bar/ProfileButton")).front()->text.GetDisplayedText(),
            std::to_string(level + 1));
}

/// The page shows the remaining time of the missions while they run, even if their record changes after the
/// lobby was opened.
TEST_F(BattlePage, ShowsTheSevenDaysMissionsWhileTheyRun) {
  const SceneObject& page = MainScene::Instance()->GetPanel<BattlePanel>()->Object();
  const auto isShown = [&] {
    const std::string left = SevenDaysMissionHelper::LobbyButtonTimeToString(std::chrono::hours(30));
    return std::ranges::any_of(AllActiveIn<Label>(page),
                               [&](auto* label) { return label->text.GetDisplayedText() == left; });
  };
  UnlockAllFeatures();
  EXPECT_FALSE(isShown());
  for (const bool isOver : {false, true, false}) {
    const int end = TimeHelper::NowTimestamp() + (isOver ? -1 : 30 * 3'600);
    player.sevenDaysMission = PlayerData_SevenDaysMission{.totalLimitTimestamp = end};
    player.SevenDaysMissionChanged.Raise();
    EXPECT_EQ(isShown(), !isOver);
  }
}

TEST_F(BattlePage, DrawsAttentionToTheModesOnceTheAttendanceWasExplained) {
  UnlockAllFeatures();
  SceneObject& button = MainScene::Instance()->Object().GetHereOrBelow<QuorinButton>(true)->Object();
  for (const bool isExplained : {false, true}) {
    player.guidance.done.clear();
    if (isExplained) player.guidance.UpdateDone(GuidanceTrigger::Attendance);
    button.SetActive(false);  // restarts the animation
    button.SetActive(true);
    Wait(2.5f);
    EXPECT_EQ(button.GetHereOrBelow<Animator>()->CurrentState(), isExplained ? "Stirs" : "Still");
  }
}

TEST_F(BattlePage, HasACounterForEachBattleReward) {
  UnlockAllFeatures();
  using enum AddAmountType;
  for (const AddAmountType type : {Trophy, Crown, CoopTicket, CoopAdmission, DungeonHeart})
    EXPECT_TRUE(FlyingUnit::FindActive(type)) << NameOf(type);
}

TEST_F(BattlePage, OpensTheLeaderboardsOnceUnlocked) {
  UnlockAllFeatures();
  Tap(world.GetStage().Root().GetHereOrBelow<LeaderboardNaviButton>()->Object());
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "LeaderboardPopup");
}

TEST_F(BattlePage, LeadsToTheCardChestWithEnoughTickets) {
  UnlockAllFeatures();
  Wait(0.1f);
  const SceneObject& chest = MainScene::Instance()
                                 ->GetPanel<BattlePanel>()
                                 ->Object()
                                 .GetHereOrBelow<DisabledButtonFeedback>()
                                 ->Object();
  const int price = CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 1);
  player.ticket.CoopReward = price - 1;
  Wait(0.1f);
  Tap(chest);
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "AlertPopup");
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(0.5f);
  player.ticket.CoopReward = price;
  Wait(0.1f);
  Tap(chest);
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "");
  EXPECT_EQ(MainScene::Instance()->CurrentPage(), PageType::Shop);
}

TEST_F(BattlePage, OpensTheTrophyRoadFromTheTrophyCounter) {
  FindInCanvas("TopBar/Bar/TrophyButton").Get<Button>()->Click();
  Wait(0.3f);
  EXPECT_EQ(FrontPopupName(), "TrophyRoadPopup");
}

/// If several rewards can be collected, the page shows the last one reached.
TEST_F(BattlePage, ShowsTheClaimableAndTheNextTrophyReward) {
  using enum RewardType;
  player.trophyRewards.clear();
  for (const RewardType type : {Coin, Diamond, Ruby, CoopTicket})
    player.trophyRewards.push_back({.trophy = 10 * static_cast<int>(type), .type = type, .amount = 1});
  player.player.battle_trophy = 1, player.player.max_battle_trophy = 10 * static_cast<int>(CoopTicket);
  player.earned.trophyReward = {10 * static_cast<int>(Coin)};
  std::ranges::sort(player.trophyRewards, {}, &TrophyReward::trophy);
  PlayerDataManager::instance().OnTrophyRoadChanged.Raise();
  Wait(2.1f);  // the bar first moves to the new trophies
  std::string shown;
  const SceneObject& page = MainScene::Instance()->GetPanel<BattlePanel>()->Object();
  for (const TrophyRewardButton* button : AllActiveIn<TrophyRewardButton>(page))
    for (const Image* image : AllActiveIn<Image>(button->Object()))
      if (image->sprite.Name().starts_with("currency/")) shown += image->sprite.Name() + " ";
  EXPECT_EQ(shown, "currency/coop_ticket currency/ruby ");
}

TEST_F(BattlePage, ShowsThePlayersRankUntilTheLeagueEnds) {
  UnlockAllFeatures();
  auto& bubble =
      *MainScene::Instance()->GetPanel<BattlePanel>()->Object().GetHereOrBelow<LeaderboardBubble>(true);
  const DateTime end = TimeHelper::UtcNow() + std::chrono::seconds(2);
  BattleArenaNotifier::OnLocalLeaderboardChanged->Raise({.position = 4}, nullptr, end);
  EXPECT_TRUE(bubble.Object().IsSelfActive());
  EXPECT_EQ(AllActiveIn<Label>(bubble.Object()).front()->text.GetDisplayedText(), Texts::GetOridinalRank(5));
  Wait(2.1f);
  EXPECT_FALSE(bubble.Object().IsSelfActive());
}

TEST_F(BattlePage, UpdatesTheRankWhenThePlayerIsOvertaken) {
  UnlockAllFeatures();
  auto& bubble =
      *MainScene::Instance()->GetPanel<BattlePanel>()->Object().GetHereOrBelow<LeaderboardBubble>(true);
  const auto receive = [](int position) {
    const LeaderboardPlayer own{.position = position, .point = 1};
    LeaderboardRequests::BattleArenaDataReceived->Raise({.Players = {own}, .Player = own});
  };
  bubble.Close();
  receive(0);
  EXPECT_FALSE(bubble.Object().IsSelfActive()) << "the player has already seen this rank";
  BattleArenaNotifier::OnLocalLeaderboardChanged->Raise({.position = 0}, nullptr,
                                                        TimeHelper::UtcNow() + std::chrono::hours(1));
  receive(1);
  EXPECT_EQ(AllActiveIn<Label>(bubble.Object()).front()->text.GetDisplayedText(), Texts::GetOridinalRank(2));
}

TEST_F(BattlePage, MarksAWinStreakOnTheBattleButton) {
  const BattlePanel& page = *MainScene::Instance()->GetPanel<BattlePanel>();
  const SceneObject& button = page.Object().GetHereOrBelow<BattleButton>()->Object();
  const auto showsStreak = [&](int streak) {
    PlayerCache::instance().winStreak = streak;
    AuthManager::instance().OnPlayerDataChanged.Raise();
    return button.Find("Streak")->IsActiveInScene();
  };
  EXPECT_FALSE(showsStreak(1));
  EXPECT_TRUE(showsStreak(2));
  EXPECT_FALSE(showsStreak(-1));
}

}  // namespace
}  // namespace Viza
