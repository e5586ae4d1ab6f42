#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/ui/canvas/disconnected_toast.h"
#include "battle/ui/canvas_fixture.h"
#include "battle/ui/chat/chat.h"
#include "battle/ui/chat/chat_photon_view.h"
#include "battle/ui/field/battle_views.h"
#include "battle/ui/guide/game_guide.h"
#include "battle/ui/panels/game_info.h"
#include "battle/ui/panels/player_hp.h"
#include "battle/ui/results/result_screen.h"
#include "battle/ui/screens/boss_emergence_screen.h"
#include "battle/ui/screens/wave_start_screen.h"
#include "battle/ui/towers/gimmick_info.h"
#include "battle/ui/towers/viza_info.h"
#include "engine/draw/snapshot.h"
#include "engine/format.h"
#include "engine/motion/animator.h"
#include "player/player_data.h"
#include "rules/constants/online.h"
#include "rules/towers/viza_type.h"
#include "texts/battle.h"
#include "texts/common.h"
#include "texts/enum_texts.h"

namespace Viza {
namespace {

TEST_F(CanvasTest, EachPhaseShowsItsScreen) {
  StartBattleWithCanvas();
  phase() = {.gameState = GameState::SelectingBoss,
             .currentStateProgress = PhaseStep::Announced,
             .waveRound = 3,
             .currentBoss = {BossType::Hunter}};
  RunFrames(2);
  const SceneObject& wave = GetWidget<WaveStartScreen>().Object();
  const SceneObject& boss = GetWidget<BossEmergenceScreen>().Object();
  EXPECT_TRUE(ShowsText(wave, "3"));
  EXPECT_TRUE(ShowsText(wave, std::string(Texts::bossDescs[BossType::Hunter].shortName)));
  phase().gameState = GameState::Wave;
  RunFrames(100);
  EXPECT_FALSE(wave.IsSelfActive()) << "the wave's number should have faded out";
  phase().gameState = GameState::Boss;
  RunFrames(2);
  EXPECT_TRUE(ShowsText(boss, std::string(Texts::bossDescs[BossType::Hunter].desc)));
}

TEST_F(CanvasTest, TimeIsShownInMinutesAndWholeSeconds) {
  StartBattleWithCanvas();
  struct {
    int milliseconds;
    const char* shown;
  } cases[] = {{65'000, "01:05"}, {64'001, "01:05"}, {0, "00:00"}, {-1000, ""}};
  Label& time = *GetWidget<GameInfo>().Object().Find("Time")->Get<Label>();
  for (const auto& [milliseconds, shown] : cases) {
    battle->GSM->pause = true;  // stops the clock
    phase().endServerTimestamp = battle->GSM->GameTimestamp() + milliseconds;
    RunFrames();
    EXPECT_EQ(time.text.GetDisplayedText(), shown) << milliseconds;
  }
}

TEST_F(CanvasTest, ResultIsProcessedOnlyOnce) {
  StartBattleWithCanvas("battle/CoopUICanvas", GameMode::Coop);
  EXPECT_FALSE(PlayerCache::instance().lastHistory);
  canvas->ProcessGameResult();
  EXPECT_FALSE(PlayerCache::instance().lastHistory) << "there is no result before the end of the battle";
  battle->Finish();
  RunFrames(3);
  ASSERT_TRUE(PlayerCache::instance().lastHistory);
  EXPECT_TRUE(PlayerCache::instance().lastHistory->isWin);
  PlayerCache::instance().lastHistory.reset();
  canvas->ProcessGameResult();
  EXPECT_FALSE(PlayerCache::instance().lastHistory);
}

TEST_F(CanvasTest, DuelShowsItsEndingBeforeTheResult) {
  StartBattleWithCanvas();
  battle->Finish(&battle->Opponent, true);
  RunFrames(10);
  canvas->SetIntro();  // starts the intro late, as if the client noticed the battle's beginning after its end
  RunFrames(50);
  EXPECT_FALSE(GetWidget<ResultScreen>().Object().IsSelfActive());
  RunFrames(300);
  const SceneObject& screen = GetWidget<ResultScreen>().Object();
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::loseText())));
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::loseBySurrenderText())));
  RunFrames(100);
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::next())))
      << "the screen should offer a button to continue";
}

TEST_F(CanvasTest, LosingAHitPointIsAnimated) {
  StartBattleWithCanvas();
  const PlayerHP& own = *FindWidgets<PlayerHP>().back();
  const std::string_view idleState = own.Object().Get<Animator>()->CurrentState();
  battle->Player.HP = 2;
  RunFrames(2);
  EXPECT_NE(own.Object().Get<Animator>()->CurrentState(), idleState);
  EXPECT_TRUE(ShowsText(own.Object(), "2"));
  const auto filled = [&] {
    std::vector<Image*> images;
    own.Object().CollectHereAndBelow(images);
    return images.back()->fillAmount;
  };
  EXPECT_GT(filled(), 0.9f) << "the gauge should drain slowly";
  RunFrames(50);
  EXPECT_FLOAT_EQ(filled(), 2 / 3.0f);
}

TEST_F(CanvasTest, CoopScreenShowsThePartnersDamage) {
  StartBattleWithCanvas("battle/CoopUICanvas", GameMode::Coop);
  EXPECT_TRUE(ShowsText(canvas->Object(), "0/s"));
  battle->Opponent.MonsterManager.DPSCalculator.AddDamage(battle->GSM->GameTimestamp(), 1'000);
  RunFrames(30);
  EXPECT_FALSE(ShowsText(canvas->Object(), "0/s"));
}

TEST_F(CanvasTest, EachNetworkWarningCountsDownToZero) {
  StartBattleWithCanvas();
  const SceneObject& toast = GetWidget<DisconnectedToast>().Object();
  for (int time = 1; time <= 2; ++time) {
    battle->GSM->SetPause(true, Constants::pauseResonMasterSwitch);
    RunFrames(5);
    for (int seconds = 3; seconds >= 0; --seconds) {
      EXPECT_TRUE(ShowsText(toast, Format(Texts::opponentDisconnectedToastText(), seconds)))
          << time << ' ' << seconds;
      RunFrames(50);
    }
    EXPECT_FALSE(toast.IsSelfActive()) << time;
  }
}

TEST_F(CanvasTest, LateHeartbeatOfTheOpponentShowsAWarning) {
  StartBattleWithCanvas();
  RunFrames(200);  // the late ping can't be older than the room's clock
  const SceneObject& toast = GetWidget<DisconnectedToast>().Object();
  const auto reportPing = [&](int age) {
    const int sentAt = world.GetClock().RoomMilliseconds() - age;
    battle->Opponent.photonPlayer->SetProperties({{"ping", RoomTable{{"stt", sentAt}}}});
    RunFrames(20);
  };
  reportPing(3'000);
  EXPECT_TRUE(ShowsText(toast, "Network is unstable for the moment."));
  EXPECT_FALSE(ShowsText(toast, "Seconds")) << "the length of the interruption isn't known";
  reportPing(0);
  EXPECT_TRUE(toast.IsSelfActive()) << "the notice should stay long enough to be read";
  RunFrames(50);
  EXPECT_FALSE(toast.IsSelfActive());
}

TEST_F(CanvasTest, TheFirstBattleBeginsWithHints) {
  StartBattleWithCanvas();
  RunFrames(250);
  EXPECT_TRUE(ShowsText(GetWidget<GameGuide>().Object(), std::string(Texts::gameGuide_FristBattle_1())));
}

TEST_F(CanvasTest, RejoiningSkipsHintsAlreadyFollowed) {
  StartBattleWithCanvas();
  battle->Player.NormalTowerSummonedCount = 1;
  ShowInterface();
  RunFrames(250);
  EXPECT_TRUE(ShowsText(GetWidget<GameGuide>().Object(), std::string(Texts::gameGuide_FristBattle_2())));
  battle->Player.PowerUpCount = 1;
  ShowInterface();
  RunFrames(250);
  EXPECT_FALSE(GetWidget<GameGuide>().Object().Find("Notice")->IsActiveInScene());
  EXPECT_TRUE(GetWidget<GameGuide>().Object().Find("Kills")->IsActiveInScene());
}

TEST_F(CanvasTest, BossNoticeDoesNotCoverTheOpponentsPath) {
  PlayerData::instance().player.max_coop_wave = 1;  // not the player's first game, so there are no hints
  StartBattleWithCanvas();
  phase().gameState = GameState::Boss;
  phase().currentStateProgress = PhaseStep::Fighting;
  MonsterManager& manager = battle->Opponent.MonsterManager;
  manager.Spawn(MonsterType::Normal, Owner::Opponent, 1'000'000, 1);
  RunFrames(100);
  const SceneObject& notice = *GetWidget<GameGuide>().Object().Find("Notice");
  ASSERT_TRUE(ShowsText(notice, Texts::opponentStillFightsBoss()));
  const Box box = notice.LocalBox();
  const Vec2 from = notice.ToWorld() * Vec2{box.x, box.y};
  const Vec2 to = notice.ToWorld() * Vec2{box.x + box.width, box.y + box.height};
  constexpr Vec2 kFieldOffset{0, 136};  // the position of `Things` in templates/battle/Field.xml
  for (float distance = 0; distance < manager.TotalDistance(); distance += 0.1f) {
    const Vec2 place = ToCanvasUnits(manager.GetPath().At(distance)) + kFieldOffset;
    const Vec2 at = canvas->Object().ToWorld() * place;
    EXPECT_FALSE(at.x > from.x && at.x < to.x && at.y > from.y && at.y < to.y)
        << "the notice hides the road at distance " << distance;
  }
}

TEST_F(CanvasTest, ASecondTouchOnATowerClosesItsPanel) {
  StartBattleWithCanvas();
  const auto place = [&](int column) -> NormalTowerBase& {
    battle->Player.VizaField.PlaceNormalTower({0, column}, VizaType::Fire, 1, VizaCreationType::Default);
    return *battle->Player.VizaField.GetNormalTowerFromSlot({0, column});
  };
  const NormalTowerBase &first = place(0), &second = place(1);
  Animator& panel = *canvas->VizaInfo->Object().Get<Animator>();
  const auto touch = [&](const NormalTowerBase& tower) {
    Tap({10, 500});
    canvas->VizaInfo->OpenWithFieldTower(tower);
    RunFrames();
    return panel.GetBool("Open");
  };
  EXPECT_TRUE(touch(first));
  EXPECT_FALSE(touch(first));
  EXPECT_TRUE(touch(first));
  EXPECT_TRUE(touch(second)) << "a touch on another tower should open its panel";
  EXPECT_FALSE(panel.GetBool("Short"));
  battle->Opponent.VizaField.PlaceNormalTower({0, 0}, VizaType::Fire, 1, VizaCreationType::Default);
  EXPECT_TRUE(touch(*battle->Opponent.VizaField.GetNormalTowerFromSlot({0, 0})));
  EXPECT_TRUE(panel.GetBool("Short")) << "the panel must not show how strong an opponent's tower is";
  Tap({10, 500});
  EXPECT_FALSE(panel.GetBool("Open"));
}

TEST_F(CanvasTest, TouchThatClosesAPanelHasNoOtherEffect) {
  StartBattleWithCanvas();
  BattleViews& views = *Instantiate("battle/Field").Get<BattleViews>();
  views.SetBattle(*battle);
  VizaField& field = battle->Opponent.VizaField;
  field.PlaceNormalTower({1, 2}, VizaType::Fire, 1, VizaCreationType::Default);
  RunFrames(60);
  int taps = 0;
  views.onDieTapped.Add(&views, [&](NormalTowerBase&) { ++taps; });
  const Vec2 place = views.PictureRoot().ToWorld() * ToCanvasUnits(field.FindSlot({1, 2})->centre);
  const auto tap = [&] {
    Tap(Camera::Main().WorldToScreen(place));
    RunFrames(20);
    return std::exchange(taps, 0);
  };
  const auto rock = GimmickBase::Make(Gimmick::Types::Rock);
  rock->Init({.Type = Gimmick::Types::Rock}, battle->Player, {});
  canvas->GimmickInfo->OpenWithFieldGimmick(rock.get());
  RunFrames(20);
  EXPECT_EQ(tap(), 0);
  EXPECT_EQ(tap(), 1);
  canvas->VizaInfo->OpenWithTowerInformation(VizaType::Fire);
  RunFrames(20);
  EXPECT_EQ(tap(), 0);
  EXPECT_EQ(tap(), 1);
}

TEST_F(CanvasTest, TouchOutsideTheChatClosesIt) {
  StartBattleWithCanvas();
  Animator& board = *GetWidget<Chat>().Object().Get<Animator>();
  const SceneObject& toggle = *GetWidget<Chat>().Object().Find("Toggle");
  Tap(toggle);
  EXPECT_TRUE(board.GetBool("Open"));
  Tap(toggle);
  EXPECT_FALSE(board.GetBool("Open"));
  Tap(toggle);
  Tap({540, 1500});
  EXPECT_FALSE(board.GetBool("Open"));
}

TEST_F(CanvasTest, FieldBackgroundsFillAWideWindow) {
  SetScreenSize({384, 108});
  for (const SceneObject* mode :
       Instantiate("battle/Field").GetHereOrBelow<GameFieldBack>()->Object().Children())
    for (SceneObject* field : mode->Children()) {
      field->SetActive(true);
      RunFrames();
      const Bitmap picture = DrawSnapshot();
      const auto row = picture.pixels.begin() + picture.width * picture.height / 2;
      EXPECT_EQ(std::count(row, row + picture.width, 0xFF170E3D), 0)
          << "the background must not show beside the field of " << mode->name;
      field->SetActive(false);
    }
}

TEST_F(CanvasTest, LobbyBackgroundFillsEveryWindow) {
  AddTemplate("Land",
              R"(<Canvas><Image colour="#FF0000" anchor="fill"/><FieldGround style="land"/></Canvas>)");
  Instantiate("Land");
  for (const Vec2 window : {Vec2{384, 108}, Vec2{108, 192}, Vec2{60, 240}}) {
    SetScreenSize(window);
    RunFrames();
    EXPECT_EQ(std::ranges::count(DrawSnapshot().pixels, 0xFFFF0000), 0) << window.x;
  }
}

TEST(ChatMessages, AreCutBetweenLetters) {
  EXPECT_EQ(ShortenMessage("Hello~"), "Hello~");
  std::string korean;
  for (int i = 0; i < 100; ++i) korean += "안";
  EXPECT_EQ(ShortenMessage(korean), korean.substr(0, 80 * 3));
}

TEST_F(CanvasTest, PlayerNamesAreShownUntilTheFirstWave) {
  StartBattleWithCanvas();
  RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(
      {{"trophy", 650}, {"nickName", std::string("Ann")}, {"Off_Opp_nickName", std::string("Otto")}});
  phase().waveRound = 0;
  phase().loaded = true;
  RunFrames(10);
  for (const char* name : {"[3] Ann", "[1] Otto"}) EXPECT_TRUE(ShowsText(canvas->Object(), name)) << name;
  phase().waveRound = 1;
  RunFrames(100);
  EXPECT_FALSE(ShowsText(canvas->Object(), "[3] Ann"));
}

}  // namespace
}  // namespace Viza
