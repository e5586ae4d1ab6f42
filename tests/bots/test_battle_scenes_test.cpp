#include "battle/core/towers/normal_tower_base.h"
#include "battle/scene/game_scene.h"
#include "battle/ui/results/room_result.h"
#include "core/popups/alert_popup.h"
#include "core/sound/background_music.h"
#include "engine/device/preferences.h"
#include "engine/templates.h"
#include "fixtures/content_copy.h"
#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"
#include "rules/global_common.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "services/embedded_services.h"
#include "texts/battle.h"
#include "tools/balance_bridge.h"
#include "tools/in_game_balance_ready.h"
#include "tools/in_game_preset_hands.h"
#include "tools/test_battles.h"

namespace Viza {
namespace {

using enum VizaType;

class TestBattleScenes : public OneWorld {};

TEST_F(TestBattleScenes, PresetHandsCanBePlayed) {
  for (const auto& [type, name] : kValues<InGamePresetHands::DeckTypes>) {
    const InGamePresetHands::Deck& deck = InGamePresetHands::GetDeckPreset(type);
    std::set<VizaType> towers;
    for (const ForDebug::DeckTowerInfo& tower : deck.NormalTowers) {
      towers.insert(tower.vizaType);
      EXPECT_TRUE(TowerFactory::Contains(tower.vizaType)) << name;
      const Rarity rarity = RarityRule::GetRarity(tower.vizaType);
      EXPECT_TRUE(tower.classLevel == 1 || !RarityRule::IsMaxClassLevel(rarity, tower.classLevel - 1))
          << name;
    }
    EXPECT_EQ(towers.size(), 5U) << name;
    EXPECT_NE(deck.KingTower, KingTowerType::None) << name;
    EXPECT_GT(deck.CriticalDamage, 100) << name;
  }
  EXPECT_EQ(&InGamePresetHands::GetDeckPreset(static_cast<InGamePresetHands::DeckTypes>(99)),
            &InGamePresetHands::StarterDeck());
}

TEST_F(TestBattleScenes, BalanceTestCanBePaused) {
  world.GetStage().LoadScene("TowerBalanceScene");
  RunFrames(150);
  ASSERT_TRUE(GameScene::Instance());
  Battle& battle = *GameScene::Instance()->battle;
  EXPECT_GT(battle.Player.VizaField.GetTotalVizaCount(), 0);
  EXPECT_FALSE(battle.Player.MonsterManager.Monsters().empty());
  Tap({224, 850});  // on a die, which opens no panel here
  Tap(*GameScene::Instance()->Object().Find("Controls/Button"));
  const int tick = battle.GSM->tick, now = battle.GSM->GameTimestamp();
  RunFrames(100);
  EXPECT_EQ(battle.GSM->tick, tick);
  EXPECT_NEAR(battle.GSM->GameTimestamp(), now, 20);
  Tap(*GameScene::Instance()->Object().Find("Controls/Button"));
  RunFrames(20);
  EXPECT_GT(battle.GSM->tick, tick);
}

TEST_F(TestBattleScenes, BalanceTestReportsErrorsInItsFile) {
  const TemporaryFolder folder;
  folder.Write("tower_balance_config.json", R"({"towers": [{"tower": "Fier"}]})");
  const std::filesystem::path before = std::filesystem::current_path();
  std::filesystem::current_path(folder.path);
  world.GetStage().LoadScene("TowerBalanceScene");
  RunFrames(50);
  std::filesystem::current_path(before);
  const auto* popup = world.GetStage().ActiveScene().GetHereOrBelow<AlertPopup>();
  ASSERT_TRUE(popup);
  std::vector<Label*> labels;
  popup->Object().CollectHereAndBelow(labels);
  EXPECT_TRUE(std::ranges::any_of(labels, [](const Label* label) {
    return label->text.GetDisplayedText().find("towers.0.tower") != std::string::npos;
  }));
}

TEST_F(TestBattleScenes, PresetsIgnoreClassLevels) {
  InGameBalanceReady::Data data;
  data.AddPreset();
  data.deck[0].LevelUp();
  data.AddPreset();
  EXPECT_EQ(data.presets.size(), 1U) << "a deck with other class levels must not be stored as another deck";
  data.deck[0].Type = Joker;
  data.AddPreset();
  EXPECT_EQ(data.presets.size(), 2U);
  for (int i = 0; i < 20; ++i) data.deck[0].LevelUp();
  EXPECT_EQ(data.deck[0].ClassLevel, 9) << "this is the highest level of a legendary tower";
  data.deck[1] = {Fire, 15};
  data.deck[1].Equip(Joker);
  EXPECT_EQ(data.deck[1].ClassLevel, 9);
  data.UpdateDeck(data.presets[0]);
  EXPECT_EQ(data.deck[0].Type, Fire);
  EXPECT_EQ(data.deck[0].ClassLevel, 9);
}

TEST_F(TestBattleScenes, PanelEditsBothBoards) {
  testBattleBridge->Set(BRIDGE_READY_DECKS,
                        std::vector<ForDebug::DeckTowerInfo>{
                            {Tesla, 2, 0}, {Wind, 1, 0}, {Soul, 1, 0}, {Web, 1, 0}, {Fire, 1, 0}});
  world.GetStage().LoadScene("TowerTestScene");
  RunFrames(300);
  ASSERT_TRUE(GameScene::Instance());
  Battle& battle = *GameScene::Instance()->battle;
  EXPECT_EQ(battle.Player.GetVizaType(0), Tesla);
  auto& panel = *world.GetStage().ActiveScene().GetHereOrBelow<TowerTestController>();
  for (const bool isOpponent : {true, false}) {
    panel.SetEditedSide(isOpponent);
    panel.RemoveAllGimmicks();
  }
  panel.SelectGrid({1, 2});
  panel.Summon(Tesla);
  panel.Summon(Wind);
  panel.ChangeSelectedPips(1);
  EXPECT_EQ((panel[{1, 2}].TowerType), Tesla);
  EXPECT_TRUE((panel[{0, 0}].EmptyField()));
  const NormalTowerBase* tesla = battle.Player.VizaField.GetNormalTowerFromSlot({1, 2});
  ASSERT_TRUE(tesla);
  EXPECT_EQ(tesla->vizaType, Tesla) << "an occupied slot must keep its type";
  EXPECT_EQ(tesla->dotCount, 2);
  panel.LevelUpTowers(9);
  EXPECT_EQ(battle.Player.VizaField.GetNormalTowerFromSlot({1, 2})->dotCount, 7);
  panel.SetEditedSide(true);
  panel.SelectGrid({0, 0});
  panel.Summon(Wind);
  EXPECT_EQ(panel.GetOtherInfo({0, 0}).TowerType, Wind);
  panel.RemoveAllTowers();
  EXPECT_EQ(battle.Opponent.VizaField.GetTotalVizaCount(), 0);
  EXPECT_EQ(battle.Player.VizaField.GetTotalVizaCount(), 1);

  battle.Player.SPMine = 100;
  battle.Player.PowerUp(0);
  RunFrames(2);
  EXPECT_EQ(battle.Player.HandPowerUp.At(0), 2);
  EXPECT_EQ(battle.Opponent.HandPowerUp.At(0), 1);

  panel.selectedBoss = BossType::Healer;
  panel.SpawnBoss();
  RunFrames(300);
  EXPECT_TRUE(battle.GSM->Is(GameState::Boss));
  EXPECT_EQ(battle.Player.MonsterManager.Monsters().size(), 1U);
  EXPECT_EQ(battle.GSM->gameStateInfo.currentBoss.at(0), BossType::Healer);

  GameScene::Instance()->Finish(nullptr, true);
  RunFrames(400);
  EXPECT_EQ(world.GetStage().SceneName(), "InGameBalanceReady");
}

TEST_F(TestBattleScenes, PanelRotatesTheOpponentsBoard) {
  world.GetStage().LoadScene("TowerTestScene");
  RunFrames(300);
  auto& panel = *world.GetStage().ActiveScene().GetHereOrBelow<TowerTestController>();
  panel.SetEditedSide(true);
  panel.RemoveAllGimmicks();
  panel.SetEditedSide(false);
  for (const Vec2 at :
       // Unfolds the panel, switches to the other board, and selects its upper left slot.
       {Vec2{540, 1910}, Vec2{260, 1200}, Vec2{286, 602}}) {
    Tap(at);
    RunFrames();  // the panel reacts when it is drawn
  }
  EXPECT_TRUE(panel.IsSelectedGrid({2, 4}));
  Tap({297, 221});  // the first tower
  RunFrames();
  EXPECT_TRUE(GameScene::Instance()->battle->Opponent.VizaField.GetNormalTowerFromSlot({2, 4}));
}

TEST_F(TestBattleScenes, SetupSceneKeepsTheMusicVolume) {
  world.GetStage().LoadScene("InGameBalanceReady");
  RunFrames(2);
  BackgroundMusic::instance()->SetVolume(0.5f);
  const auto volume = [] { return BackgroundMusic::instance()->Object().Get<SoundSource>()->Volume(); };
  const float before = volume();
  RunFrames(2);
  EXPECT_EQ(volume(), before);
}

TEST_F(TestBattleScenes, DungeonCanStartAtALaterWave) {
  AddTemplate("scenes/LateTest", R"(<Object component="DungeonLevel" dungeonStartWave="4"/>)");
  EmbeddedServices services({.content = ContentFolderForTestClock(),
                             .generatedContentFolder = ASSETS_BUILT});  // provides the waves
  services.Connect(world);
  world.GetStage().LoadScene("LateTest");
  for (int now = 0; now < 5'000; now += 20) {
    services.Step(now, world.GetClock().UnixSeconds());
    RunFrames();
  }
  ASSERT_TRUE(GameScene::Instance());
  EXPECT_EQ(GameScene::Instance()->battle->GSM->gameStateInfo.waveRound, 3)
      << "the next wave should be the fourth";
  EXPECT_TRUE(GlobalCommon::dungeonLevelEnv);
  world.GetStage().LoadScene("InGameBalanceReady");
  RunFrames(2);
  EXPECT_FALSE(GlobalCommon::dungeonLevelEnv) << "other scenes should show names again";
}

TEST_F(TestBattleScenes, LostDungeonReturnsToTheSetupScene) {
  EmbeddedServices services({.content = ContentFolderForTestClock(), .generatedContentFolder = ASSETS_BUILT});
  services.Connect(world);
  const auto play = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      services.Step(world.GetClock().RealTime() * 1'000, world.GetClock().UnixSeconds());
      RunFrames();
    }
  };
  testBattleBridge->Set(BRIDGE_READY_L10N, VimoLanguage::Korean);
  testBattleBridge->Set(BRIDGE_READY_DUNGEON_ID, std::string("D001"));
  world.GetStage().LoadScene("DungeonLevel");
  play(300);
  ASSERT_TRUE(GameScene::Instance());
  EXPECT_EQ(Texts::loseText(), "패배") << "expected the text in the chosen language";
  GameScene::Instance()->battle->Player.Damage(1);
  play(60);
  EXPECT_EQ(GetResultFor(GameScene::Instance()->battle->Player).Outcome(), BattleOutcome::Lost);
  GameScene::Instance()->LeaveGame();
  play(200);
  EXPECT_EQ(world.GetStage().SceneName(), "InGameBalanceReady");
}

TEST_F(TestBattleScenes, LocalWavesWorkWithoutAServer) {
  const TemporaryFolder folder;
  const auto waves = folder.path / "Tools/waveInfo";
  std::filesystem::create_directories(waves);
  std::filesystem::copy_file(ASSETS_BUILT "/content/waveInfo/wave_info_D001.json",
                             waves / "wave_info_D999_dev.json");
  World developers({.dataFolder = folder.path / "player"});
  const World::Scope scope(developers);
  SetLogSink([](LogLevel, std::string_view) {});
  AddTemplate("scenes/WaveTest", R"(<Object component="DungeonLevel" dungeonId="D999"/>)");
  developers.GetStage().LoadScene("WaveTest");
  for (int frame = 0; frame < 100; ++frame) developers.RunFrame(0.02f);
  EXPECT_EQ(developers.GetStage().ActiveScene().GetHereOrBelow<DungeonLevel>()->DungeonId(), "D999");
  ASSERT_TRUE(GameScene::Instance());
  EXPECT_TRUE(GameScene::Instance()->battle->Player.photonPlayer)
      << "the battle should begin, although no server provides these waves";
}

TEST_F(TestBattleScenes, ForcedTowerIsTheOnlyOneSummoned) {
  AddTemplate("scenes/ForcedTest",
              R"(<Object component="TowerTestController" ForceSummon="true" ForceSummonIndex="2"/>)");
  world.GetStage().LoadScene("ForcedTest");
  RunFrames(400);
  ASSERT_TRUE(GameScene::Instance());
  Player& player = GameScene::Instance()->battle->Player;
  for (int i = 0; i < 5; ++i) player.Summon();
  EXPECT_EQ(player.VizaField.GetTotalVizaCount(), 5);
  for (const VizaField::Slot& slot : player.VizaField.VizaSlots())
    if (slot.viza) EXPECT_EQ(slot.viza->vizaType, Wind);
}

}  // namespace
}  // namespace Viza
