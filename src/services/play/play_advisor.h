#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "rules/bots/play_snapshot.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class Chance;

/// Plays one side of a battle as well as its handicaps allow: looks at a snapshot and says what to do until
/// the next one.
///
/// It weighs what summon points buy, by the damage that the title data expects of each tower: a new die, or a
/// power-up of those that stand there. Dice are merged where that makes more of them, or to make room; those
/// that do more than damage are worth what `HabitOf` says.
class PlayAdvisor {
 public:
  struct Handicaps {
    float epsilon = 0;              // how often it does anything at random
    int soulPenalty = 0;            // summon points that it may not count on
    int dodgeProb = 100;            // percent of what flies at its dice that it sees
    std::size_t diceToPowerUp = 0;  // with fewer it powers up nothing
  };
  PlayAdvisor(const PlaySnapshotData& snapshot, const Handicaps& handicaps, Chance& chance);
  std::vector<PlayAction> Advise();

 private:
  struct Die {
    int row, column, pips;
    VizaType type;     // None: nobody knows yet what the merge that makes it will give
    double state = 0;  // of those that change with age: what is there of their strength
  };
  struct HandTower {
    VizaType type;
    int classLevel, powerUp, price;
  };
  struct Merge {
    std::size_t from, to;
    double gain;
  };

  static double DamageOf(const HandTower& tower);  // of one pip
  double ValueOf(const Die& die) const;            // the damage that it deals, or is as good as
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
  Chance& m_chance;
  std::vector<HandTower> m_hand;
  std::vector<Die> m_dice;
  double m_dealer = 0, m_average = 0;  // what a pip of an average dealer, and of all towers, is worth
  int m_points, m_summonCost;
  std::size_t m_slots;
  std::vector<PlayAction> m_actions;
};

}  // namespace Viza
