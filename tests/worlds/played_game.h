#pragma once
#include <gtest/gtest.h>

#include "battle/scene/game_scene.h"
#include "battle/ui/canvas/game_ui_canvas.h"
#include "bots/bots.h"
#include "engine/draw/camera.h"
#include "engine/draw/label.h"
#include "engine/ui/input.h"
#include "player/player_data.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "services/embedded_services.h"
#include "worlds/edited_content.h"
#include "worlds/skip_tutorial.h"
#include "worlds/temporary_folder.h"
#include "worlds/whole_game.h"

namespace Viza {

/// The whole program of one player, with a server and bots. All of them use one virtual clock, so a test
/// doesn't wait in real time.
class PlayedGame : public testing::Test {
 protected:
  PlayedGame() { Open(); }
  void TearDown() override { EXPECT_EQ(errors, std::vector<std::string>()); }

  /// Searches for a match and waits until the battle has begun.
  void Enter(GameMode mode, const std::string& dungeon = "") {
    Search(mode, dungeon);
    SecondsUntil([] { return GameScene::Instance() && GameScene::Instance()->gameUICanvas; });
    SecondsUntil([] { return GetBattle().GSM->gameStateInfo.waveRound >= 1; });
  }
  /// Starts the search for a match in the lobby. The first call opens the title screen, from which the game
  /// continues to the lobby.
  void Search(GameMode mode, const std::string& dungeon = "") {
    SetScreenSize({1080, 1920});
    if (!std::exchange(m_hasBegun, true)) world->GetStage().LoadScene("HomeScene");
    SecondsUntil([&] { return world->GetStage().SceneName() == "MainScene"; });
    Wait(3);                                         // until the lobby is ready
    PlayerData::instance().player.nickname = "Ann";  // a match requires a name
    ASSERT_TRUE(OnlineManager::instance.Get()->QuickMatch(
        {.gameMode = mode, .dungeonId = dungeon, .owner = OnlineManager::instance.Get()}));
  }
  static Battle& GetBattle() { return *GameScene::Instance()->battle; }

  void Turn() {
    if (playsOn && GameScene::Instance() && GameScene::Instance()->battle && GetBattle().Player.photonPlayer)
      m_player.Act(GetBattle().Player);
    services.Step(now += 20, world->GetClock().UnixSeconds());
    world->RunFrame(0.02f);
    if (!meetsQuori) SkipTutorial();
  }
  void Wait(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 50); ++i) Turn();
  }
  /// Runs until the condition holds, but at most two minutes. Returns the seconds that this took.
  double SecondsUntil(const std::function<bool()>& holds) {
    const std::int64_t start = now;
    while (!holds() && now < start + 120'000) Turn();
    EXPECT_TRUE(holds()) << "still in " << world->GetStage().SceneName() << ", bots: " << bots.Count();
    return static_cast<double>(now - start) / 1'000;
  }

  /// Returns the component of this type in the battle's interface.
  template <class T>
  static T& The() {
    return *GameScene::Instance()->gameUICanvas->Object().GetBelow<T>(true);
  }
  void Tap(const SceneObject& object) {
    const Vec2 place = Camera::Main().WorldToScreen(object.ToWorld() * object.LocalBox().Centre());
    NextInput().MouseDown(place);
    Turn();
    NextInput().MouseUp(place);
    Turn();
  }
  /// Returns the visible texts below an object, each followed by "|".
  static std::string TextsOf(const SceneObject& object) {
    std::vector<Label*> labels;
    object.GetAllBelow(labels);
    std::string texts;
    for (const Label* label : labels) texts += label->text.Shown() + "|";
    return texts;
  }

  bool meetsQuori = false;  // whether the game shows its tutorial and guidance
  bool playsOn = false;     // whether the player summons, merges and powers up automatically
  std::int64_t now = 1'000;
  std::vector<std::string> errors;
  LogSink note = [this](LogLevel level, std::string_view line) {
    if (level == LogLevel::Error) errors.emplace_back(line);
  };
  EmbeddedServices services{{.content = ContentOfThen(), .built = ASSETS_BUILT, .seed = 1, .log = note}};
  Bots bots{services, 1, note};
  TemporaryFolder folder;  // must outlive the world, which writes into it
  std::optional<World> world;

  /// Starts the program, or restarts it.
  void Open() {
    m_scope.reset();
    world.emplace(WorldSettings{.dataFolder = folder.path, .virtualUtc = 1'700'000'000 + now / 1'000});
    m_scope.emplace(*world);
    SetLogSink(note);
    services.Connect(*world);
  }

 private:
  std::optional<World::Scope> m_scope;
  SimplePlayer m_player;
  bool m_hasBegun = false;
};

}  // namespace Viza
