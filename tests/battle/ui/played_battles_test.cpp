#include <cctype>
#include <set>

#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/ui/chat/chat.h"
#include "battle/ui/dungeon/dungeon_store.h"
#include "battle/ui/dungeon/dungeon_store_item.h"
#include "battle/ui/effects/scene_effect.h"
#include "battle/ui/results/coop_result_screen.h"
#include "battle/ui/results/dungeon_result_screen.h"
#include "battle/ui/results/result_screen.h"
#include "battle/ui/results/reward_set.h"
#include "battle/ui/results/ui_battle_rank_result.h"
#include "battle/ui/results/ui_battle_stat_result.h"
#include "battle/ui/skills/ui_active_skill_button.h"
#include "battle/ui/wheel/winner_boost_button.h"
#include "core/device/prefs.h"
#include "core/popups/yes_no_popup.h"
#include "engine/draw/canvas_group.h"
#include "engine/format.h"
#include "engine/ui/button.h"
#include "fixtures/client_with_bots.h"
#include "online/rooms/room_client.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_cache.h"
#include "player/session/auth_manager.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "texts/battle.h"

namespace Viza {
namespace {

static bool IsShown(const Component& component) { return component.Object().IsActiveInScene(); }

/// Finds visible example texts of the template that the battle hasn't replaced. Ignores short texts, which
/// can be equal by chance, and fixed texts in capitals.
static void FindUnreplacedTexts(const SceneObject& shown, const SceneObject& original,
                                std::set<std::string>& found) {
  const auto* group = shown.Get<CanvasGroup>();
  if (!shown.IsActiveInScene() || (group && group->alpha == 0)) return;
  const auto *label = shown.Get<Label>(), *example = original.Get<Label>();
  if (label && example && !label->text.IsKey() && label->text == example->text) {
    const std::string& text = label->text;
    const bool hasDigitsOrLowercase =
        std::ranges::any_of(text, [](char c) { return std::isdigit(c) || std::islower(c); });
    if (hasDigitsOrLowercase && text.size() > 3) found.insert(text);
  }
  for (std::size_t i = 0; i < original.Children().size(); ++i)
    FindUnreplacedTexts(*shown.Child(i), *original.Child(i), found);
}

TEST_F(ClientWithBots, BattleShowsNoExampleTextsOfTemplates) {
  playsAutomatically = true;
  for (const auto& [mode, name] : {std::pair(GameMode::Battle, "battle/GameUICanvas"),
                                   std::pair(GameMode::Coop, "battle/CoopUICanvas")}) {
    EnterBattle(mode);
    std::set<std::string> unreplacedTexts;
    for (int second = 0; second < 45; ++second) {
      if (second == 30) GameScene::Instance()->Finish(&GetBattle().Player, false);
      FindUnreplacedTexts(GameScene::Instance()->gameUICanvas->Object(), GetTemplate(name), unreplacedTexts);
      Wait(1);
    }
    EXPECT_EQ(unreplacedTexts, std::set<std::string>()) << name;
    GameScene::Instance()->LeaveGame();
    WaitUntil([&] { return world->GetStage().SceneName() == "MainScene"; });
  }
}

TEST_F(ClientWithBots, EscapeAndTheEndOfTheBattleClosePopups) {
  EnterBattle(GameMode::Battle);
  Wait(2);
  GameScene& scene = *GameScene::Instance();
  const auto isChatOpen = [] { return GetBattleWidget<Chat>().Object().Get<Animator>()->GetBool("Open"); };
  GetBattleWidget<Chat>().ToggleChatBoard();
  scene.ShowSurrenderPopup();
  scene.OnEscapeButtonClicked();
  Wait(0.5f);
  EXPECT_FALSE(scene.GetCurrentPopup());
  EXPECT_TRUE(isChatOpen()) << "Escape should only close the popup on top";
  scene.OnEscapeButtonClicked();
  EXPECT_FALSE(isChatOpen());

  scene.ShowSurrenderPopup();
  GetBattleWidget<Chat>().ToggleChatBoard();
  GetBattle().Opponent.HP = 0;
  Wait(1);
  EXPECT_FALSE(scene.GetCurrentPopup());
  EXPECT_FALSE(isChatOpen());
}

TEST_F(ClientWithBots, AWonDuelCanBeBoostedOnceAndLeadsBackToTheLobby) {
  EnterBattle(GameMode::Battle);
  Wait(26);  // a duel is void if a king falls too soon
  GetBattle().Opponent.HP = 0;
  Wait(0.1f);
  EXPECT_EQ(SceneEffect::Find()->Object().Get<Animator>()->CurrentState(), "Hit")
      << "a hit on the opponent's king should shake the field too";
  WaitUntil([] {
    return IsShown(GetBattleWidget<ResultScreen>()) && IsShown(GetBattleWidget<WinnerBoostButton>());
  });
  EXPECT_NE(TextsOf(GetBattleWidget<ResultScreen>().Object()).find(Texts::winText()), std::string::npos);
  Wait(2);
  const auto wonCoins = [] { return PlayerCache::instance().lastHistory->GetCoinsWithBoost(); };
  const int before = wonCoins();
  Tap(GetBattleWidget<WinnerBoostButton>().Object());
  WaitUntil([&] { return wonCoins() > before; });
  Wait(8);
  const int boosted = wonCoins();
  const std::string total = "+" + std::to_string(boosted) + "|";
  EXPECT_NE(TextsOf(GetBattleWidget<WinnerBoostButton>().Object()).find(total), std::string::npos);
  EXPECT_NE(TextsOf(GetBattleWidget<RewardSet>().Object()).find(total), std::string::npos);
  EXPECT_FALSE(GetBattleWidget<WinnerBoostButton>().Object().GetHereOrBelow<Button>()->interactable);
  Tap(*GetBattleWidget<ResultScreen>().Object().Find("Buttons/Next"));
  WaitUntil([&] { return world->GetStage().SceneName() == "MainScene"; });
  Wait(1);
  EXPECT_EQ(PlayerData::instance().histories.back().GetCoinsWithBoost(), boosted);

  EnterBattle(GameMode::Battle);
  Wait(26);
  GetBattle().Opponent.Damage(3);
  WaitUntil([] { return IsShown(GetBattleWidget<WinnerBoostButton>()); });
  Wait(0.1f);
  const int left = Prefs::WinnerBoost::NextTimestamp - TimeHelper::NowTimestamp();
  EXPECT_NE(TextsOf(GetBattleWidget<WinnerBoostButton>().Object())
                .find(Format("{0:D2}:{1:D2}", left / 60, left % 60)),
            std::string::npos)
      << "the button should show the time until the next boost";
}

TEST_F(ClientWithBots, DrawIfBothKingsFallAtOnce) {
  EnterBattle(GameMode::Battle);
  Wait(26);
  for (Viza::Player* side : GetBattle().sides) side->Damage(3);
  WaitUntil([] { return IsShown(GetBattleWidget<ResultScreen>()); });
  const std::string texts = TextsOf(GetBattleWidget<ResultScreen>().Object());
  for (const std::string_view text : {Texts::drawText(), Texts::drawReasonText()})
    EXPECT_NE(texts.find(text), std::string::npos) << texts;
  GetBattleWidget<ResultScreen>().ShowStat();
  Wait(0.1f);
  EXPECT_EQ(TextsOf(GetBattleWidget<UIBattleStatResult>().Object()).find(Texts::loseText()),
            std::string::npos);
  AuthManager::instance().RefreshPlayerData();
  Wait(0.5f);
  const PlayerData& data = PlayerData::instance();
  EXPECT_EQ(data.Win() + data.Lose() + data.WinStreak() + data.histories.at(0).trophyDiff, 0);
  EXPECT_EQ(data.GamePlayed(), 1) << "a draw should count as a game played";
}

class PlayedLeague : public ClientWithBots {
 protected:
  /// Wins a duel while Otto is the next player in the league, and leaves the result screen.
  void WinDuelBehindRival(bool isCurrentLeague) {
    EnterBattle(GameMode::Battle);
    // A duel is void if a king falls too soon.
    Wait(26);
    PlayerData::instance().gameProgress.Set(ProgressType::GamePlayed, 1'000);  // unlocks the league
    SealedContentsManager::instance().Confirm(SealedContentsTypes::LeagueMode);
    cache.lastLocalLeaderboardPlayer = {.position = 4, .point = 12, .name = "Ann"};
    cache.lastLocalLeaderboardRival = LeaderboardPlayer{.position = 3, .point = 12, .name = "Otto"};
    if (!isCurrentLeague) cache.lastLocalLeaderboardEndTime -= std::chrono::days(1);
    GetBattle().Opponent.HP = 0;
    const SceneObject& next = *GetBattleWidget<ResultScreen>().Object().Find("Buttons/Next");
    WaitUntil([&] { return next.IsActiveInScene(); });
    Wait(0.5f);
    Tap(next);
  }
  PlayerCache& cache = PlayerCache::instance();
};

TEST_F(PlayedLeague, DoesNotShowYesterdaysRanking) {
  WinDuelBehindRival(false);
  Wait(0.2f);
  EXPECT_FALSE(IsShown(GetBattleWidget<UIBattleRankResult>()));
}

TEST_F(PlayedLeague, MovesTheWinnerPastTheNextPlayer) {
  WinDuelBehindRival(true);
  Wait(2);
  ASSERT_TRUE(IsShown(GetBattleWidget<UIBattleRankResult>()));
  EXPECT_EQ(cache.lastLocalLeaderboardPlayer.position, 3);
  EXPECT_EQ(cache.lastLocalLeaderboardRival->position, 4);
  EXPECT_EQ(cache.lastLocalLeaderboardPlayer.point, 13);
  Tap(GetBattleWidget<UIBattleRankResult>().Object().GetHereOrBelow<Button>()->Object());
  WaitUntil([&] { return world->GetStage().SceneName() == "MainScene"; });
}

TEST_F(ClientWithBots, VoidDuelDoesNotChangeTheRanking) {
  EnterBattle(GameMode::Battle);
  Wait(3);
  GetBattle().Opponent.HP = 0;  // too early for a duel to count
  const SceneObject& next = *GetBattleWidget<ResultScreen>().Object().Find("Buttons/Next");
  WaitUntil([&] { return next.IsActiveInScene(); });
  Wait(0.5f);
  const std::string texts = TextsOf(GetBattleWidget<ResultScreen>().Object());
  for (const std::string_view text : {Texts::voidText(), Texts::battleVoidText()})
    EXPECT_NE(texts.find(text), std::string::npos) << texts;
  PlayerData::instance().gameProgress.Set(ProgressType::GamePlayed, 1'000);  // unlocks the league
  SealedContentsManager::instance().Confirm(SealedContentsTypes::LeagueMode);
  PlayerCache& cache = PlayerCache::instance();
  cache.lastLocalLeaderboardPlayer = {.position = 4, .point = 12, .name = "Ann"};
  cache.lastLocalLeaderboardRival = LeaderboardPlayer{.position = 3, .point = 12, .name = "Otto"};
  Tap(next);
  Wait(0.2f);
  EXPECT_FALSE(IsShown(GetBattleWidget<UIBattleRankResult>()));
  WaitUntil([&] { return world->GetStage().SceneName() == "MainScene"; });
  Wait(5);
  EXPECT_EQ(PlayerData::instance().histories.at(0).Outcome(), BattleOutcome::Void)
      << "the server should declare the battle void too";
}

TEST_F(ClientWithBots, CoopResultLeadsBackToTheLobby) {
  EnterBattle(GameMode::Coop);
  Wait(12);  // a co-op game of less than ten seconds doesn't count
  GameScene::Instance()->Finish(&GetBattle().Player, false);
  WaitUntil([] { return IsShown(GetBattleWidget<CoopResultScreen>()); });
  Wait(2);
  const int tickets = PlayerCache::instance().lastHistory->wonTicket;
  EXPECT_GT(tickets, 0);
  EXPECT_NE(
      TextsOf(GetBattleWidget<CoopResultScreen>().Object()).find(Format(Texts::coopRewardText(), tickets)),
      std::string::npos);
  Tap(*GetBattleWidget<CoopResultScreen>().Object().Find("Buttons/Next"));
  WaitUntil([&] { return world->GetStage().SceneName() == "MainScene"; });
}

TEST_F(ClientWithBots, SurrenderPromisesOnlyEarnedRewards) {
  const struct {
    const char* what;
    float seconds;
    bool isTicketLimitReached, isRewarded;
  } cases[] = {{"the game was too short", 0, false, false},
               {"the game lasted long enough", 12, false, true},
               {"the player has won all tickets of the day", 12, true, false}};
  for (const auto& [what, seconds, isTicketLimitReached, isRewarded] : cases) {
    SCOPED_TRACE(what);
    EnterBattle(GameMode::Dungeon, "D001");
    Wait(seconds);
    if (isTicketLimitReached) PlayerData::instance().ticket.RewardAmounts = 1'000;
    GameScene& scene = *GameScene::Instance();
    scene.ShowSurrenderPopup();
    auto& question = dynamic_cast<YesNoPopup&>(*scene.GetCurrentPopup());
    EXPECT_EQ(TextsOf(question.Object()).find("rewards you earn") != std::string::npos, isRewarded);
    question.OnYes();
    WaitUntil([] { return IsShown(GetBattleWidget<DungeonResultScreen>()); });
    EXPECT_EQ(PlayerCache::instance().lastHistory->wonTicket > 0, isRewarded);
    scene.LeaveGame();
    WaitUntil([&] { return world->GetStage().SceneName() == "MainScene"; });
  }
}

/// In the first waves of a co-op game, players can only leave if their partner's game has held up the battle.
/// Then they keep their admission.
TEST_F(ClientWithBots, AStalledCoopGameCanBeLeftEarly) {
  EnterBattle(GameMode::Coop);
  GameScene& scene = *GameScene::Instance();
  const auto findQuestion = [&] {
    scene.ShowSurrenderPopup();
    return dynamic_cast<YesNoPopup*>(scene.GetCurrentPopup());
  };
  EXPECT_FALSE(findQuestion());
  scene.GetCurrentPopup()->Close();

  Room& room = *RoomClient::Instance().CurrentRoom();
  room.SetMaster(*room.LocalMember()->NextMember());
  WaitUntil([] { return GetBattle().GSM->Is(GameState::Wave); });
  Wait(1);                                                     // the bot runs the battle …
  const auto runBots = std::exchange(services.afterTurn, {});  // … and stops
  WaitUntil([] { return RoomClient::Instance().IsMaster(); });
  services.afterTurn = runBots;
  const int admissions = PlayerData::instance().CoopAdmissionTickets();
  YesNoPopup* question = findQuestion();
  ASSERT_TRUE(question);
  EXPECT_NE(TextsOf(question->Object()).find(Texts::battleHeldUpText()), std::string::npos);
  question->OnYes();
  WaitUntil([] { return GetBattle().Result(); });
  EXPECT_EQ(PlayerCache::instance().lastHistory->outcome, BattleOutcome::Void);
  EXPECT_EQ(PlayerData::instance().CoopAdmissionTickets(), admissions);
}

TEST_F(ClientWithBots, DungeonSellsOnlyOneUpgradePerWave) {
  EnterBattle(GameMode::Dungeon, "D001");
  WaitUntil([] { return GetBattle().GSM->Is(GameState::Wave); });
  Wait(1);
  Tap(GetBattleWidget<DungeonStoreItem>().Object());
  const std::string bought = GetBattle().Player.BuyList;
  Tap(GetBattleWidget<DungeonStoreItem>().Object());  // taps again before the store has closed
  EXPECT_EQ(std::string(GetBattle().Player.BuyList), bought)
      << "only one purchase per wave should be possible";
  Wait(0.5f);
  EXPECT_EQ(int{GetBattle().Player.BuyWave}, 1);
  GameScene::Instance()->Finish(&GetBattle().Player, false);
  WaitUntil([] { return IsShown(GetBattleWidget<DungeonResultScreen>()); });
  GetBattleWidget<DungeonResultScreen>().ShowStat();
  Wait(0.1f);
  const std::string statistics = TextsOf(GetBattleWidget<UIBattleStatResult>().Object());
  EXPECT_EQ(statistics.find(Texts::winText()), std::string::npos) << "partners don't win against each other";
  EXPECT_EQ(statistics.find(Texts::loseText()), std::string::npos);
  GameScene::Instance()->OnEscapeButtonClicked();
  EXPECT_FALSE(IsShown(GetBattleWidget<UIBattleStatResult>()));
}

}  // namespace
}  // namespace Viza
