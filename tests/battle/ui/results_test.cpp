#include "battle/ui/canvas_fixture.h"
#include "battle/ui/ending/ui_ending_sequence_trophy.h"
#include "battle/ui/results/coop_result_screen.h"
#include "battle/ui/results/result_column.h"
#include "battle/ui/results/result_screen.h"
#include "battle/ui/results/result_streak_icon.h"
#include "battle/ui/results/ui_battle_stat_result.h"
#include "battle/ui/viza_set.h"
#include "battle/ui/wheel/wheel_of_fortune.h"
#include "battle/ui/wheel/wheel_spin_item.h"
#include "battle/ui/wheel/winner_boost_button.h"
#include "core/components/tier_gauge.h"
#include "core/components/tier_icon.h"
#include "engine/format.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/battle.h"
#include "texts/common.h"
#include "texts/enum_texts.h"
#include "texts/towers.h"

namespace Viza {
namespace {

TEST(ResultColumns, IncludeTheLatestGameInTheRecord) {
  EXPECT_EQ(GetWinRateAfterGame(9, 3, true), 76);
  EXPECT_EQ(GetWinRateAfterGame(9, 3, false), 69);
  EXPECT_EQ(GetWinRateAfterGame(9, 3, true, false), 75) << "a friendly battle must not count";
  EXPECT_EQ(GetWinRateAfterGame(0, 0, true, false), 0);
  EXPECT_EQ(GetWinRateAfterGame(0, 0, false), 0);
  EXPECT_EQ(GetWinRateAfterGame(0, -1, false), 0)
      << "the other client sends these numbers, so they may be invalid";
  EXPECT_EQ(GetWinRateAfterGame(std::numeric_limits<int>::max(), 0, true), 100);

  using enum ResultStreakIconType;
  struct {
    bool hasWon;
    int before;
    StreakChange shown;
  } cases[] = {
      {true, 3, {WinStreak, 4}},    {true, 0, {}},  {true, -1, {}}, {true, -3, {BrokenLossStreak, 3}},
      {false, -2, {LossStreak, 3}}, {false, 0, {}}, {false, 1, {}}, {false, 5, {BrokenWinStreak, 5}}};
  for (const auto& [hasWon, before, shown] : cases)
    EXPECT_EQ(GetStreakChange(hasWon, before), shown) << "won: " << hasWon << ", streak before: " << before;
}

TEST_F(CanvasTest, DuelResultCountsUpToTheNewTrophies) {
  StartBattleWithCanvas();
  for (const char* side : {"", "Off_Opp_"})
    RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(
        {{std::string(side) + "trophy", 500},
         {std::string(side) + "nickName", std::string(*side ? "Otto" : "Ann")}});
  battle->Finish(&battle->Player, false);
  RunFrames(160);
  const std::vector<UIEndingSequenceTrophy*> changes = FindWidgets<UIEndingSequenceTrophy>();
  EXPECT_TRUE(ShowsText(changes[0]->Object(), "-")) << "the opponent should lose trophies";
  EXPECT_TRUE(ShowsText(changes[1]->Object(), "+"));
  RunFrames(240);
  const std::vector<ResultColumn*> columns = FindWidgets<ResultColumn>();
  const int won = PlayerCache::instance().lastHistory->trophyDiff;
  EXPECT_GT(won, 0);
  EXPECT_TRUE(ShowsText(columns[0]->Object(), "Ann")) << "the winner should come first";
  EXPECT_TRUE(ShowsText(columns[1]->Object(), "Otto"));
  RunFrames(150);
  EXPECT_TRUE(ShowsText(columns[0]->Object(), std::to_string(500 + won)));
  EXPECT_FALSE(ShowsText(columns[1]->Object(), "500"));
}

TEST_F(CanvasTest, ResultShowsBothPlayersAfterTheRoomCloses) {
  StartBattleWithCanvas();
  for (const char* side : {"", "Off_Opp_"})
    RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(
        {{std::string(side) + "trophy", 2'000},
         {std::string(side) + "nickName", std::string(*side ? "Otto" : "Ann")}});
  battle->Finish(&battle->Player, false);
  RunFrames(3);
  RoomClient::Instance().SetOffline(false);  // leaves the room
  ASSERT_FALSE(RoomClient::Instance().CurrentRoom());
  RunFrames(550);
  const int trophies = 2'000 + PlayerCache::instance().lastHistory->trophyDiff;
  const SceneObject& screen = GetWidget<ResultScreen>().Object();
  EXPECT_TRUE(ShowsText(screen, ToText(trophies, "N0")));
  EXPECT_TRUE(ShowsText(screen, std::to_string(TrophyRule::GetTier(trophies))));
  GetWidget<ResultScreen>().ShowStat();
  RunFrames(3);
  for (const char* name : {"Ann", "Otto"})
    EXPECT_TRUE(ShowsText(GetWidget<UIBattleStatResult>().Object(), name)) << name;
}

/// Tests results as the server sends them, in any mode.
class ReceivedResult : public CanvasTest {
 protected:
  void SendResult(const Player& winner, const RoomTable& more = {}) {
    RoomTable result{{"winner", winner.UserId()},
                     {"loser", winner.other->UserId()},
                     {"winnerTrophy", winner.GetTrophy()},
                     {"loserTrophy", winner.other->GetTrophy()}};
    for (const RoomEntry& entry : more.entries) result.Set(entry.key, entry.value);
    RoomClient::Instance().CurrentRoom()->SetProperties({{"result", result}});
  }
  static void SetMemberProperties(RoomTable about) {
    RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(std::move(about));
  }
};

TEST_F(ReceivedResult, ALostDuelNamesTheWinnerFirst) {
  StartBattleWithCanvas();
  SetMemberProperties({{"nickName", std::string("Ann")},
                       {"Off_Opp_nickName", std::string("Otto")},
                       {"Off_Opp_isPassQuorin", 1}});
  SendResult(battle->Opponent);
  RunFrames(600);
  const SceneObject& screen = GetWidget<ResultScreen>().Object();
  const std::vector<ResultColumn*> columns = FindWidgets<ResultColumn>();
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::loseText())));
  EXPECT_TRUE(ShowsText(columns[0]->Object(), "Otto"));
  EXPECT_TRUE(ShowsText(columns[1]->Object(), "Ann"));
  EXPECT_TRUE(columns[0]->Object().Find("SeasonPass")->IsActiveInScene());
  EXPECT_FALSE(columns[1]->Object().Find("SeasonPass")->IsActiveInScene());
  EXPECT_EQ(std::ranges::count(TextsOf(columns[1]->Object()), "0"), 1)
      << "a player without trophies can't lose any";
  EXPECT_FALSE(screen.Find("Body/Rays")->IsSelfActive());
}

TEST_F(ReceivedResult, DrawShowsThePlayerFirst) {
  StartBattleWithCanvas();
  SetMemberProperties({{"nickName", std::string("Ann")}});
  SendResult(battle->Opponent, {{"isDraw", true}});
  RunFrames(200);
  EXPECT_TRUE(ShowsText(GetWidget<ResultScreen>().Object(), std::string(Texts::drawText())));
  EXPECT_TRUE(ShowsText(FindWidgets<ResultColumn>()[0]->Object(), "Ann"));
}

TEST_F(ReceivedResult, BonusIsAddedVisiblyToTheRewards) {
  StartBattleWithCanvas("battle/GameUICanvas", GameMode::Battle, "kr-1-GB-1");
  SendResult(battle->Player, {{"winnerBattleTrophyBonus", true}, {"winnerBattleCoinBonus", true}});
  const SceneObject& reward = *GetWidget<ResultScreen>().Object().Find("Body/Reward");
  for (int frame = 0; frame < 600 && !reward.IsActiveInScene(); ++frame) RunFrames();
  const PlayerData_History& game = *PlayerCache::instance().lastHistory;
  const auto shows = [&](int amount) { return ShowsText(reward, "+" + std::to_string(amount)); };
  EXPECT_TRUE(shows(game.wonCoin * 2 / 3) && !shows(game.wonCoin));
  EXPECT_TRUE(shows((game.trophyDiff * 2 + 2) / 3) && !shows(game.trophyDiff));
  RunFrames(100);
  EXPECT_TRUE(shows(game.wonCoin) && shows(game.trophyDiff));
}

TEST_F(ReceivedResult, MirrorGameShowsNoTrophies) {
  StartBattleWithCanvas("battle/MirrorUICanvas", GameMode::Mirror, "kr-1-GM-1");
  SetMemberProperties({{"trophy", 512}, {"Off_Opp_trophy", 513}, {"winStreak", 4}});
  SendResult(battle->Player);
  RunFrames(600);
  const SceneObject& screen = GetWidget<ResultScreen>().Object();
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::winText())));
  EXPECT_TRUE(ShowsText(screen, "+20")) << "the winner should get 20 diamonds";
  EXPECT_FALSE(ShowsText(screen, "512") || ShowsText(screen, "513"));
  EXPECT_TRUE(screen.Find("Body/Rays")->IsSelfActive());
  for (const SceneObject* part : {&GetWidget<TierGauge>().Object(), &GetWidget<WinnerBoostButton>().Object(),
                                  screen.Find("Body/Streak")})
    EXPECT_FALSE(part->IsActiveInScene()) << part->name;
}

/// The partner has continued the game alone. The screen must show the player's own number of waves, and a
/// message that the game is void.
TEST_F(ReceivedResult, VoidCoopGameShowsThatItDoesNotCount) {
  StartBattleWithCanvas("battle/CoopUICanvas", GameMode::Coop, "kr-1-GC-1");
  SendResult(battle->Player, {{"wave", 40}, {"winnerWave", 21}, {"winnerVoid", true}});
  RunFrames(200);
  const SceneObject& screen = GetWidget<CoopResultScreen>().Object();
  EXPECT_TRUE(ShowsText(screen, "21"));
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::battleVoidText())));
}

TEST_F(CanvasTest, WonDuelCanRaiseThePlayersTier) {
  StartBattleWithCanvas();
  RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties({{"trophy", 590}});
  battle->Finish(&battle->Player, false);
  RunFrames(600);
  EXPECT_TRUE(ShowsText(GetWidget<ResultScreen>().Object().GetHereOrBelow<TierIcon>()->Object(), "3"));
  const int trophies = 590 + PlayerCache::instance().lastHistory->trophyDiff;
  EXPECT_TRUE(ShowsText(GetWidget<TierGauge>().Object(), Format("{0} / 1000", trophies)));
  GetWidget<TierGauge>().ToggleMode();
  EXPECT_EQ(TextsOf(GetWidget<TierGauge>().Object()), std::vector{std::to_string(trophies - 1'000)});
}

TEST_F(CanvasTest, FriendlyDuelShowsNoRewards) {
  StartBattleWithCanvas("battle/GameUICanvas", GameMode::Battle, "kr-1-GBWF-1");
  battle->Finish(&battle->Player, false);
  RunFrames(420);
  const SceneObject& screen = GetWidget<ResultScreen>().Object();
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::next())));
  EXPECT_FALSE(screen.Find("Body/Reward")->IsSelfActive());
}

TEST_F(CanvasTest, ResultCanBeLeftAfterTheRoomCloses) {
  StartBattleWithCanvas();
  battle->Finish(&battle->Player, false);
  const SceneObject& screen = GetWidget<ResultScreen>().Object();
  for (int frame = 0; frame < 500 && !screen.IsActiveInScene(); ++frame) RunFrames();
  RoomClient::Instance().SetOffline(false);
  RunFrames(250);
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::next())));
  EXPECT_TRUE(screen.Find("Body/Reward")->IsActiveInScene()) << "the rewards should be shown too";
}

TEST_F(CanvasTest, TheStatisticsCompareDamageOrKills) {
  StartBattleWithCanvas();
  battle->Player.HandDamageDealt[1] = 12'345;
  battle->Player.HandKillCount[1] = 17;
  auto& statistics = GetWidget<UIBattleStatResult>();
  battle->Finish(&battle->Player, false);
  RunFrames(400);
  statistics.Setup(battle->Player, battle->Opponent, BattleOutcome::Won);
  RunFrames(100);
  EXPECT_TRUE(ShowsText(statistics.Object(), "12K"));
  EXPECT_EQ(PlayerCache::instance().BestTowerDamageInPreviousBattleStage, 12'345)
      << "the lobby needs this number";
  statistics.SetMode(static_cast<int>(BattleStatMode::Kill));
  RunFrames();
  EXPECT_TRUE(ShowsText(statistics.Object(), "17"));
}

TEST_F(CanvasTest, ResultDecksOpenTowerAndKingPanels) {
  StartBattleWithCanvas();
  RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(
      {{"hand0_VizaType", static_cast<int>(VizaType::Wind)},
       {"king0_KingType", static_cast<int>(KingTowerType::Iron)},
       {"king0_ClassLevel", 4}});
  battle->Finish(&battle->Player, false);
  RunFrames(420);
  std::vector<Button*> strip;
  FindWidgets<VizaSet>().front()->Object().CollectHereAndBelow(strip);
  const SceneObject& screen = GetWidget<ResultScreen>().Object();
  const std::string king(Texts::GetKingTextInfo(KingTowerType::Iron).fullName),
      tower(Texts::GetVizaInfo(VizaType::Wind).fullName);

  Tap(strip.back()->Object());
  EXPECT_TRUE(ShowsText(screen, king));
  EXPECT_TRUE(ShowsText(screen, Format(Texts::classText(), 4)));
  Tap(strip.back()->Object());
  EXPECT_FALSE(ShowsText(screen, king)) << "any touch should close the panel, even one on the king";
  Tap(strip.back()->Object());
  EXPECT_TRUE(ShowsText(screen, king));
  Tap(strip.front()->Object());
  EXPECT_FALSE(ShowsText(screen, king));
  EXPECT_TRUE(ShowsText(screen, tower));
  const Vec2 place = Camera::Main().WorldToScreen(strip.back()->Object().WorldPosition());
  NextInput().MouseDown(place);
  NextInput().MouseUp(place);
  RunFrames();
  EXPECT_TRUE(ShowsText(screen, king)) << "a tap that is over within one frame should count";
}

TEST_F(CanvasTest, BestTowerInATieIsInTheLastSlot) {
  StartBattleWithCanvas();
  battle->Player.HandDamageDealt[0] = 70;
  battle->Opponent.HandDamageDealt[2] = 70;
  battle->Player.HandDamageDealt[2] = 70;
  battle->Player.HandDamageDealt[4] = 69;
  EXPECT_EQ(GetBestDamageTower(battle->Player, battle->Opponent), std::pair(kTestHand[2], std::int64_t{70}));
}

TEST(WinnerBoost, MultipliesTheCoinsOfTheDuel) {
  using enum WheelSpinItemType;
  EXPECT_EQ(GetWheelSpinItemTypes({3, 1.5f, 2, 1.5f, 2.5f}),
            (std::vector{Legend, Common, Rare, Common, Epic}));
  EXPECT_EQ(WheelOfFortune::GetNextRotationZ(6, -29), 180.5f);
  EXPECT_EQ(WheelOfFortune::GetPassedRotation(360 + 89), 60);
  EXPECT_EQ(GetTotalFromAddedCoins(100, 2), 200);
  EXPECT_EQ(GetTotalFromAddedCoins(100, 1.5f), 300);
  EXPECT_EQ(GetTotalFromAddedCoins(100, 1), 100);
}

}  // namespace
}  // namespace Viza
