#include "battle/ui/canvas_fixture.h"
#include "battle/ui/chat/chat.h"
#include "battle/ui/chat/chat_photon_view.h"
#include "battle/ui/panels/game_info.h"
#include "battle/ui/results/result_screen.h"
#include "battle/ui/screens/boss_emergence_screen.h"
#include "battle/ui/screens/wave_start_screen.h"
#include "battle/ui/towers/viza_info.h"
#include "engine/motion/animator.h"
#include "texts/texts.h"

namespace Viza {
namespace {

TEST_F(CanvasTest, EachPhaseHasItsScreen) {
  Begin();
  info() = {.gameState = GameState::SelectingBoss,
            .currentStateProgress = 1,
            .waveRound = 3,
            .currentBoss = {BossType::Hunter}};
  Frames(2);
  const SceneObject& wave = The<WaveStartScreen>().Object();
  const SceneObject& boss = The<BossEmergenceScreen>().Object();
  EXPECT_TRUE(Shows(wave, "3"));
  EXPECT_TRUE(Shows(wave, std::string(Texts::bossDescs[BossType::Hunter].shortName)));
  info().gameState = GameState::Wave;
  Frames(100);
  EXPECT_FALSE(wave.OwnActive()) << "it has faded";
  info().gameState = GameState::Boss;
  Frames(2);
  EXPECT_TRUE(Shows(boss, std::string(Texts::bossDescs[BossType::Hunter].desc)));
}

TEST_F(CanvasTest, TimeIsShownInMinutesAndWholeSeconds) {
  Begin();
  struct {
    int milliseconds;
    const char* shown;
  } cases[] = {{65'000, "01:05"}, {64'001, "01:05"}, {0, "00:00"}, {-1000, ""}};
  Label& time = *The<GameInfo>().Object().Find("Time")->Get<Label>();
  for (const auto& [milliseconds, shown] : cases) {
    battle->GSM->pause = true;  // its clock stands
    info().endServerTimestamp = battle->GSM->GameTimestamp() + milliseconds;
    Frames();
    EXPECT_EQ(time.text.Shown(), shown) << milliseconds;
  }
}

TEST_F(CanvasTest, AResultCountsOnceAndOpensTheScreen) {
  Begin("battle/CoopUICanvas", GameMode::Coop);
  EXPECT_FALSE(PlayerCache::instance().lastHistory);
  canvas->ProcessGameResult();
  EXPECT_FALSE(PlayerCache::instance().lastHistory) << "there is none yet";
  battle->Finish();
  Frames(3);
  ASSERT_TRUE(PlayerCache::instance().lastHistory);
  EXPECT_TRUE(PlayerCache::instance().lastHistory->isWin);
  PlayerCache::instance().lastHistory.reset();
  canvas->ProcessGameResult();
  EXPECT_FALSE(PlayerCache::instance().lastHistory);
}

TEST_F(CanvasTest, ADuelEndsWithTheKingsAndThenItsResult) {
  Begin();
  battle->Finish(&battle->Opponent, true);
  Frames(60);
  EXPECT_FALSE(The<ResultScreen>().Object().OwnActive());
  Frames(300);
  const SceneObject& screen = The<ResultScreen>().Object();
  EXPECT_TRUE(Shows(screen, std::string(Texts::loseText())));
  EXPECT_TRUE(Shows(screen, std::string(Texts::loseBySurrenderText())));
  Frames(100);
  EXPECT_TRUE(Shows(screen, std::string(Texts::next()))) << "there is a way on";
}

TEST_F(CanvasTest, ASecondTouchOnATowerClosesItsPanel) {
  Begin();
  const auto place = [&](int column) -> NormalTowerBase& {
    battle->Player.VizaField.PlaceNormalTower({0, column}, VizaType::Fire, 1, VizaCreationType::Default);
    return *battle->Player.VizaField.GetNormalTowerFromSlot({0, column});
  };
  const NormalTowerBase &first = place(0), &second = place(1);
  Animator& panel = *canvas->VizaInfo->Object().Get<Animator>();
  const auto touch = [&](const NormalTowerBase& tower) {
    Tap({10, 500});
    canvas->VizaInfo->OpenWithFieldTower(tower);
    Frames();
    return panel.GetBool("Open");
  };
  EXPECT_TRUE(touch(first));
  EXPECT_FALSE(touch(first));
  EXPECT_TRUE(touch(first));
  EXPECT_TRUE(touch(second)) << "another one of the same kind";
  Tap({10, 500});
  EXPECT_FALSE(panel.GetBool("Open"));
}

TEST_F(CanvasTest, ATouchBesideTheChatClosesIt) {
  Begin();
  Animator& board = *The<Chat>().Object().Get<Animator>();
  const SceneObject& toggle = *The<Chat>().Object().Find("Toggle");
  Tap(toggle);
  EXPECT_TRUE(board.GetBool("Open"));
  Tap(toggle);
  EXPECT_FALSE(board.GetBool("Open"));
  Tap(toggle);
  Tap({540, 1500});
  EXPECT_FALSE(board.GetBool("Open"));
}

TEST(ChatMessages, AreCutBetweenLetters) {
  EXPECT_EQ(ShortenedMessage("Hello~"), "Hello~");
  std::string korean;
  for (int i = 0; i < 100; ++i) korean += "안";
  EXPECT_EQ(ShortenedMessage(korean), korean.substr(0, 80 * 3));
}

}  // namespace
}  // namespace Viza
