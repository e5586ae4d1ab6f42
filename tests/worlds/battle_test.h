#pragma once
#include "rules/towers/viza_type.h"
#include "worlds/one_world.h"
#include "worlds/trial_battle.h"

namespace Viza {

/// An empty battle whose two sides are both controlled by this client. Tests place dice, spawn monsters and
/// run frames.
class BattleTest : public OneWorld {
 protected:
  /// Starts the battle. Both players have these dice, at class level 3.
  explicit BattleTest(GameMode mode = GameMode::Battle, GameState state = GameState::Boss,
                      const Hand& dice = kTrialHand)
      : battle(StartBattle(std::make_unique<StillStateMachine>(state), 0, mode, dice).battle.get()),
        own(battle->Player),
        other(battle->Opponent) {}

  NormalTowerBase& Place(FieldPosition at, VizaType type, int pips = 1) {
    own.VizaField.PlaceNormalTower(at, type, pips, VizaCreationType::Default);
    return *At(at);
  }
  NormalTowerBase* At(FieldPosition at) { return own.VizaField.GetNormalTowerFromSlot(at); }
  /// Returns the die's type and pips, such as "Wind3", or "-" for an empty slot.
  static std::string On(Player& side, FieldPosition at) {
    const NormalTowerBase* viza = side.VizaField.GetNormalTowerFromSlot(at);
    return viza ? std::string(NameOf(viza->vizaType)) + std::to_string(viza->dotCount) : "-";
  }
  std::string On(FieldPosition at) { return On(own, at); }
  /// Sets the levels of this type of dice. Dice that are already on the board keep their class level.
  void SetLevel(VizaType type, int classLevel, int powerUp = 1) {
    own.HandClassLevel[own.GetHandSlot(type)] = classLevel;
    own.HandPowerUp[own.GetHandSlot(type)] = powerUp;
  }
  Monster& Spawn(std::int64_t hp, float distance) {
    own.MonsterManager.Spawn(MonsterType::Normal, Owner::Player, hp, 1);
    Monster& monster = *own.MonsterManager.Monsters().back();
    monster.SetDistance(distance);
    return monster;
  }
  /// Chooses a seed for which the next random number is in this range.
  static void LetDraw(double from, double to) {
    for (int seed = 1;; ++seed) {
      RandomNumberGen::Refresh(seed);
      const double draw = RandomNumberGen::NextDouble();
      if (from > draw || draw >= to) continue;
      RandomNumberGen::Refresh(seed);
      return;
    }
  }

  Battle* battle;
  Player &own, &other;
};

}  // namespace Viza
