#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "rules/bots/play_snapshot.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class RandomSource;

/// Plays one side of a battle as well as its handicaps allow. From a snapshot of the battle, it chooses the
/// actions until the next snapshot. It compares what summon points can buy: a new die, or a power-up for the
/// dice on the board. The value of a die is the damage that the title data expects of its tower, or comes
/// from `HabitOf` for special towers. Dice are merged to increase their value, to free a slot, or because
/// they are under attack.
class PlayAdvisor {
 public:
  struct Handicaps {
    float epsilon = 0;              // how often it acts at random, from 0 to 1
    int soulPenalty = 0;            // summon points that it can't spend, unless it acts at random
    int dodgeProb = 100;            // the percentage of attacks on its dice that it notices
    std::size_t diceToPowerUp = 0;  // it powers up only with at least this many dice on the board
  };
  PlayAdvisor(const PlaySnapshotData& snapshot, const Handicaps& handicaps, RandomSource& chance);
  std::vector<PlayAction> Advise();

 private:
  struct Die {
    int row, column, pips;
    VizaType type;     // None: a new die, whose kind isn't known yet
    double state = 0;  // for Thermo and Inferno: their damage as a fraction of its maximum
  };
  struct HandTower {
    VizaType type;
    int classLevel, powerUp, price;
  };
  struct Merge {
    std::size_t from, to;
    double gain;
  };

  static double DamageOf(const HandTower& tower);  // expected damage per second of one pip
  double ValueOf(const Die& die) const;            // the damage that it deals, or an equivalent
  void Appraise();
  bool IsInDanger() const;
  std::size_t FreeSlots() const;

  void Dodge();
  void UseSkill();
  bool MergeBest(double leastGain = 0);
  void MakeRoom();
  bool SpendBest();
  void ActAtRandom();
  bool MergeAny();
  bool PowerUpAny();
  bool MayPowerUp() const { return m_dice.size() >= m_handicaps.diceToPowerUp; }
  double MergeBonus(const Die& moved, const Die& target) const;
  std::optional<Merge> Weigh(std::size_t from, std::size_t to) const;
  void Do(const Merge& merge);
  void Summon();
  void PowerUp(HandTower& tower);

  const PlaySnapshotData& m_snapshot;
  const Handicaps m_handicaps;
  RandomSource& m_chance;
  std::vector<HandTower> m_hand;
  std::vector<Die> m_dice;
  // The values of 1-pip dice: of an average damage dealer, and of an average tower in the hand.
  double m_dealer = 0, m_average = 0;
  int m_points, m_summonCost;
  std::size_t m_slots;
  std::vector<PlayAction> m_actions;
};

}  // namespace Viza
