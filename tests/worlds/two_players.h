#pragma once
#include "battle/scene/game_scene.h"
#include "core/objects/engine_extensions.h"
#include "player/session/current_game.h"
#include "player/session/online_manager.h"
#include "worlds/two_worlds.h"
#include "worlds/whole_game.h"

namespace Viza {

/// Two clients that play a whole game in one room, each in its own scene without graphics. A is the master at
/// first.
class TwoPlayers : public TwoWorlds {
 protected:
  using TwoWorlds::TwoWorlds;

  void StartGame(const Game& game = {}) {
    const std::string scene = std::string(NameOf(game.mode)) + "Scene";
    const std::string letter = game.mode == GameMode::Battle    ? "B"
                               : game.mode == GameMode::Coop    ? "C"
                               : game.mode == GameMode::Dungeon ? "D" + game.dungeon + "_0"
                                                                : "M";
    Meet("kr-1-G" + letter + "-7");
    for (TwoWorlds::Player* player : {&a, &b}) {
      In(*player, [&] {
        currentGameMode = game.mode;
        currentDungeonId = game.dungeon;
        Prepare(scene);
        PlayerProperties::InitProperties(*RoomClient::Instance().CurrentRoom()->LocalMember(),
                                         game.Profile(player == &a ? game.hand : game.opponentHand));
        RandomNumberGen::Refresh(game.seed + (player == &a ? 1 : 2));
      });
    }
    Turns(3);
    In(a, [&] { RoomClient::Instance().LoadScene(scene); });
    Turns(10);
  }

  Battle& BattleOf(TwoWorlds::Player& player) {
    return In(player, []() -> Battle& { return *GameScene::Instance()->battle; });
  }
  bool IsOver(TwoWorlds::Player& player) { return BattleOf(player).GSM->IsEndSquenceState(); }

  /// Both players act like SimplePlayer until the battle is over for both clients, or until this many seconds
  /// have passed.
  void Play(int seconds) {
    for (int step = 0; step < 50 * seconds && !(IsOver(a) && IsOver(b)); ++step) {
      for (TwoWorlds::Player* player : {&a, &b})
        In(*player, [&] { (player == &a ? m_first : m_second).Act(BattleOf(*player).Player); });
      Turns();
    }
  }

 private:
  /// Adds a template of the scene without graphics, and creates the OnlineManager. Bots use a similar
  /// template.
  static void Prepare(const std::string& scene) {
    AddTemplate("scenes/" + scene, "<Object component=\"" + scene + R"(">
      <Canvas name="Canvas" ref="canvas"><Object name="Popups" anchor="fill"/></Canvas>
    </Object>)");
    if (!OnlineManager::instance.Get()) EngineExtensions::CreateInstance<OnlineManager>();
  }
  SimplePlayer m_first, m_second;
};

}  // namespace Viza
