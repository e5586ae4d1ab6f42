#pragma once
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"
#include "worlds/trial_battle.h"
#include "worlds/two_worlds.h"

namespace Viza {

/// Two clients in one room. Each simulates the battle, which by default stays in one phase.
class TwoClients : public TwoWorlds {
 protected:
  explicit TwoClients(const Hand& dice = kTrialHand) : m_dice(dice) {}
  void SetUp() override {
    Meet();
    for (TwoWorlds::Player* player : {&a, &b})
      In(*player, [this] {
        RoomTable start = StartProperties("", 0, m_dice);
        start.Set("hp", Constants::initialPlayerHP);  // only the master may set another value
        RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(std::move(start));
      });
    Turns(3);
    first = Begin(a);
    second = Begin(b);
    In(a, [this] {
      // Enough hit points for all monsters that get through
      for (Viza::Player* side : first->sides) side->HP = 1'000'000'000;
    });
    Turns(2);
  }
  Battle* Begin(TwoWorlds::Player& player, GameState state = GameState::Wave) {
    return In(player, [&] { return &Start(Prepare(player, state)); });
  }
  /// Restarts this player's battle, as when the player returns to it.
  Battle* ComeBack(TwoWorlds::Player& player) {
    In(player, [] { Engine::Destroy(World::Current().GetStage().ActiveScene().Find("Battle")); });
    Turns();
    return Begin(player);
  }
  static Battle& Prepare(TwoWorlds::Player& player, GameState state) {
    return Prepare(player, std::make_unique<StillStateMachine>(state));
  }
  static Battle& Prepare(TwoWorlds::Player& player, std::unique_ptr<GameStateMachine> machine,
                         GameMode mode = GameMode::Battle) {
    BattleHost& host = player.world.GetStage().ActiveScene().AddChild("Battle").Add<BattleHost>();
    host.battle = std::make_unique<Battle>(GameType::Online, mode, std::move(machine));
    return *host.battle;
  }
  static Battle& Start(Battle& battle) {
    RoomMember& own = *RoomClient::Instance().CurrentRoom()->LocalMember();
    EXPECT_TRUE(battle.Player.Init(own, battle.Opponent));
    EXPECT_TRUE(battle.Opponent.Init(*own.Next(), battle.Player));
    battle.Start();
    return battle;
  }
  /// Returns the type and pips of the die in each slot.
  static std::string Board(Viza::Player& side) {
    std::string text;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots())
      text += slot.viza ? std::string(NameOf(slot.viza->vizaType)) + std::to_string(slot.viza->dotCount) + " "
                        : "- ";
    return text;
  }
  Battle *first = nullptr, *second = nullptr;

 private:
  const Hand m_dice;
};

}  // namespace Viza
