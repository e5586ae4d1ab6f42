#pragma once
#include "worlds/one_world.h"
#include "worlds/trial_battle.h"

namespace Viza {

/// An empty battle of which this client decides both sides: place dice, spawn monsters, run frames.
class BattleTest : public OneWorld {
 protected:
  explicit BattleTest(GameMode mode = GameMode::Battle, GameState state = GameState::Boss) {
    battle = StartBattle(std::make_unique<StillStateMachine>(state), 0, mode).Battle.get();
  }
  NormalTowerBase& Place(FieldPosition at, VizaType type, int pips = 1) {
    battle->Player.VizaField.PlaceNormalTower(at, type, pips, VizaCreationType::Default);
    return *battle->Player.VizaField.GetNormalTowerFromSlot(at);
  }
  Monster& Spawn(std::int64_t hp, float distance) {
    battle->Player.MonsterManager.Spawn(MonsterType::Normal, Owner::Player, hp, 1);
    Monster& monster = *battle->Player.MonsterManager.Monsters().back();
    monster.SetDistance(distance);
    return monster;
  }
  Battle* battle;
};

}  // namespace Viza
