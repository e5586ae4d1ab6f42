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

/// Returns the properties that one side has after the handshake before a battle.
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

/// Stays in one phase, so that only the test decides what happens.
class StillStateMachine : public GameStateMachine {
 public:
  explicit StillStateMachine(GameState state) { gameStateInfo.gameState = state; }

 protected:
  void Do() override {}
};

/// Starts a battle with empty boards in the current world. It runs offline, like simulations.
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
  // Enough hit points for all monsters that get through
  for (Player* side : host.battle->sides) side->HP = 1'000'000'000;
  host.battle->Start();
  return host;
}

/// How much there is to simulate: the dice on each board, by slot, and the number of monsters on each path.
struct Load {
  std::array<VizaType, 15> board;
  int pips, monsters;
  float fasterBy;  // raises the attack rate of all dice; 1 doubles it
  std::int64_t hp;
};
inline constexpr Load kUsual{{VizaType::Wind, VizaType::Fire, VizaType::Electric, VizaType::Frozen,
                              VizaType::Digital, VizaType::Infect, VizaType::Speed, VizaType::Fire,
                              VizaType::Landmine, VizaType::Electric, VizaType::Frozen, VizaType::Digital},
                             3,
                             25,
                             0,
                             2500};
/// A much heavier load, with kinds of dice that take much processing time.
inline constexpr Load kHeaviest{
    {VizaType::Reactor, VizaType::Fire, VizaType::SolarWind, VizaType::Typhoon, VizaType::Reactor,
     VizaType::Infect, VizaType::Blizzard, VizaType::Trap, VizaType::Landmine, VizaType::Inferno,
     VizaType::Boomerang, VizaType::Disorder, VizaType::Boxer, VizaType::Thermo, VizaType::Wind},
    7,
    50,
    4,
    40'000};

/// A battle that never ends. Adds monsters until each path has `m_load.monsters`, and spawns a snake boss on
/// each path every 30 seconds. Every two seconds, each side sends a FieldAid, which removes a pip from one of
/// the other side's dice.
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
      // Restores the pips that the aids have removed
      for (VizaField::Slot& slot : side->VizaField.VizaSlots())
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

/// Returns a hash of both sides' monsters and `SPMaster`, to check whether two battles are equal.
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
