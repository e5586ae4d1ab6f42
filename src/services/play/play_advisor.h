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
/// power-up of those that stand there. Dice are merged where that makes more of them, or to make room.
class PlayAdvisor {
 public:
  struct Handicaps {
    float epsilon = 0;    // how often it does anything at random
    int soulPenalty = 0;  // summon points that it may not count on
    int dodgeProb = 100;  // percent of what flies at its dice that it sees
  };
  PlayAdvisor(const PlaySnapshotData& snapshot, const Handicaps& handicaps, Chance& chance);
  std::vector<PlayAction> Advise();

 private:
  struct Die {
    int row, column, pips;
    VizaType type;  // None: nobody knows yet what the merge that makes it will give
  };
  struct HandTower {
    VizaType type;
    int classLevel, powerUp, price;
  };
  struct Merge {
    std::size_t from, to;
    double gain;
  };

  double ValueOf(VizaType type) const;  // of one pip
  double AverageValue() const;
  bool IsInDanger() const;
  std::size_t FreeSlots() const;

  void Dodge();
  void UseSkill();
  bool MergeBest();
  bool SpendBest();
  void ActAtRandom();
  std::optional<Merge> Weigh(std::size_t from, std::size_t to) const;
  void Do(const Merge& merge);
  void Summon();
  void PowerUp(HandTower& tower);

  const PlaySnapshotData& m_snapshot;
  const Handicaps m_handicaps;
  Chance& m_chance;
  std::vector<HandTower> m_hand;
  std::vector<Die> m_dice;
  int m_points, m_summonCost;
  std::size_t m_slots;
  std::vector<PlayAction> m_actions;
};

}  // namespace Viza
