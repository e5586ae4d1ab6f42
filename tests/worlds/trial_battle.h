#pragma once
#include <bit>

#include "battle/core/battle_host.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {

using Hand = std::array<VizaType, 5>;
inline constexpr Hand kTrialHand{VizaType::Fire, VizaType::Electric, VizaType::Frozen, VizaType::Digital,
                                 VizaType::Landmine};

/// What the start handshake writes for one side.
inline RoomTable StartProperties(const std::string& prefix = "", float fasterBy = 0,
                                 const Hand& dice = kTrialHand) {
  RoomTable properties;
  for (const auto& [key, value] : std::initializer_list<std::pair<const char*, int>>{{"hp", 1'000'000'000},
                                                                                     {"spMaster", 0},
                                                                                     {"spMine", 100},
                                                                                     {"scost", 10},
                                                                                     {"critical", 150},
                                                                                     {"king0_ClassLevel", 1}})
    properties.Set(prefix + key, value);
  properties.Set(prefix + "towerCoolDecRate", fasterBy);
  for (std::size_t slot = 0; slot < dice.size(); ++slot) {
    const std::string hand = prefix + "hand" + std::to_string(slot);
    properties.Set(hand + "_VizaType", static_cast<int>(dice[slot]));
    properties.Set(hand + "_ClassLevel", 3);
    properties.Set(hand + "_PowerUp", 1);
  }
  return properties;
}

/// Stays in one phase, so that a test decides what comes.
class StillStateMachine : public GameStateMachine {
 public:
  explicit StillStateMachine(GameState state) { gameStateInfo.gameState = state; }

 protected:
  void Do() override {}
};

/// A battle with empty fields in the current world. It plays offline, as simulations do.
inline BattleHost& StartBattle(std::unique_ptr<GameStateMachine> machine, float fasterBy = 0,
                               GameMode mode = GameMode::Battle, const Hand& dice = kTrialHand,
                               const std::string& room = "") {
  RoomClient& client = RoomClient::Instance();
  client.SetOffline(true);
  client.CreateRoom(room);
  RoomMember& member = *client.CurrentRoom()->LocalMember();
  member.SetProperties(StartProperties("", fasterBy, dice));
  member.SetProperties(StartProperties("Off_Opp_", fasterBy, dice));

  RandomNumberGen::Refresh(7);
  BattleHost& host = World::Current().GetStage().ActiveScene().AddChild("Battle").Add<BattleHost>();
  host.battle = std::make_unique<Battle>(GameType::Simulation, mode, std::move(machine));
  host.battle->Player.Init(member, host.battle->Opponent);
  host.battle->Opponent.Init(member, host.battle->Player);
  for (Player* side : host.battle->sides) side->HP = 1'000'000'000;  // whatever gets through
  host.battle->Start();
  return host;
}

/// How full a battle is: each side, slot by slot, with so many monsters at once.
struct Load {
  std::array<VizaType, 15> board;
  int pips, monsters;
  float fasterBy;  // of all dice
  std::int64_t hp;
};
inline constexpr Load kUsual{{VizaType::Wind, VizaType::Fire, VizaType::Electric, VizaType::Frozen,
                              VizaType::Digital, VizaType::Infect, VizaType::Speed, VizaType::Fire,
                              VizaType::Landmine, VizaType::Electric, VizaType::Frozen, VizaType::Digital},
                             3,
                             25,
                             0,
                             2500};
/// The kinds that are the most work.
inline constexpr Load kHeaviest{
    {VizaType::Reactor, VizaType::Fire, VizaType::SolarWind, VizaType::Typhoon, VizaType::Reactor,
     VizaType::Infect, VizaType::Blizzard, VizaType::Trap, VizaType::Landmine, VizaType::Inferno,
     VizaType::Boomerang, VizaType::Disorder, VizaType::Boxer, VizaType::Thermo, VizaType::Wind},
    7,
    50,
    4,
    40'000};

/// Never ends: each path is kept full of monsters, now and then a snake comes, and every two seconds each
/// side sends an aid.
class TrialStateMachine : public GameStateMachine {
 public:
  explicit TrialStateMachine(const Load& load) : m_load(load) { gameStateInfo.gameState = GameState::Boss; }

 protected:
  void Do() override {
    for (Player* side : battle->sides) {
      MonsterManager& manager = side->MonsterManager;
      if (tick % 5 == 0 && std::ssize(manager.Monsters()) < m_load.monsters)
        manager.Spawn(static_cast<MonsterType>(tick / 5 % 3), side->owner, m_load.hp, 1);
      if (tick % 1500 == 1499) manager.SpawnBoss(BossType::Snake, m_load.hp * 10, 1);
      if (tick % 100 == 99) FieldAid::StartToKill({1, 2}, *side);
      if (tick % 100 != 50) continue;
      for (VizaField::Slot& slot : side->VizaField.VizaSlots())  // what the aids took is made good
        if (slot.viza && slot.viza->dotCount < m_load.pips)
          side->VizaField.PlaceNormalTower(slot.position, slot.viza->vizaType, m_load.pips,
                                           VizaCreationType::Default);
    }
  }

 private:
  const Load m_load;
};

inline BattleHost& StartTrial(const Load& load) {
  BattleHost& host = StartBattle(std::make_unique<TrialStateMachine>(load), load.fasterBy);
  for (Player* side : host.battle->sides)
    for (VizaField::Slot& slot : side->VizaField.VizaSlots())
      if (const VizaType type = load.board[static_cast<std::size_t>(5 * slot.position.x + slot.position.y)];
          type != VizaType::None)
        side->VizaField.PlaceNormalTower(slot.position, type, load.pips, VizaCreationType::Default);
  return host;
}

/// Equal for equal battles.
inline std::uint64_t HashOf(const Battle& battle) {
  std::uint64_t hash = 0;
  const auto add = [&](auto value) { hash = hash * 0x9E3779B97F4A7C15 + static_cast<std::uint64_t>(value); };
  for (const Player* side : battle.sides) {
    add(int{side->SPMaster});
    for (const Monster* monster : side->MonsterManager.Monsters()) {
      add(monster->Id());
      add(monster->HP);
      add(std::bit_cast<std::uint32_t>(monster->distance));
    }
  }
  return hash;
}

}  // namespace Viza
