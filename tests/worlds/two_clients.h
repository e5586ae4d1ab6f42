#pragma once
#include "worlds/trial_battle.h"
#include "worlds/two_worlds.h"

namespace Viza {

/// Two clients in one room, each with its own battle. Only the fields and numbers are shared here.
class TwoClients : public TwoWorlds {
 protected:
  void SetUp() override {
    Meet();
    for (TwoWorlds::Player* player : {&a, &b})
      In(*player,
         [] { RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(StartProperties()); });
    Turns(3);
    first = Begin(a);
    second = Begin(b);
  }
  Battle* Begin(TwoWorlds::Player& player) {
    return In(player, [&] {
      RoomMember& own = *RoomClient::Instance().CurrentRoom()->LocalMember();
      auto machine = std::make_unique<StillStateMachine>(GameState::Wave);
      BattleHost& host = player.world.GetStage().ActiveScene().AddChild("Battle").Add<BattleHost>();
      host.Battle = std::make_unique<Battle>(GameType::Online, GameMode::Battle, std::move(machine));
      EXPECT_TRUE(host.Battle->Player.Init(own, host.Battle->Opponent));
      EXPECT_TRUE(host.Battle->Opponent.Init(*own.Next(), host.Battle->Player));
      host.Battle->Start();
      return host.Battle.get();
    });
  }
  /// Kind and pips, slot by slot.
  static std::string Board(Viza::Player& side) {
    std::string text;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots())
      text += slot.viza ? std::string(NameOf(slot.viza->vizaType)) + std::to_string(slot.viza->dotCount) + " "
                        : "- ";
    return text;
  }
  Battle *first = nullptr, *second = nullptr;
};

}  // namespace Viza
