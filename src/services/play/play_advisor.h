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
/// from `FindSpecialTowerValue` for special towers. Dice are merged to increase their value, to free a slot,
/// or because they are under attack.
class PlayAdvisor {
 public:
  struct Handicaps {
    float epsilon = 0;                 // how often it acts at random, from 0 to 1
    int soulPenalty = 0;               // summon points that it can't spend, unless it acts at random
    int dodgePercent = 100;            // the percentage of attacks on its dice that it notices
    std::size_t minDiceToPowerUp = 0;  // it powers up only with at least this many dice on the board
  };
  PlayAdvisor(const PlaySnapshotData& snapshot, const Handicaps& handicaps, RandomSource& random);
  std::vector<PlayAction> ChooseActions();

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

  static double GetDPSPerPip(const HandTower& tower);  // expected damage per second of one pip
  double ValueOf(const Die& die) const;                // the damage that it deals, or an equivalent
  void CalculateAverages();
  bool IsInDanger() const;
  std::size_t CountFreeSlots() const;

  void MergeAttackedDice();
  void UseSkill();
  bool TryMergeBestPair(double minGain = 0);
  void FreeSlotIfFull();
  bool TryBuyBestOffer();
  void ActAtRandom();
  bool TryMergeRandomPair();
  bool TryPowerUpRandomTower();
  bool IsPowerUpAllowed() const { return m_dice.size() >= m_handicaps.minDiceToPowerUp; }
  double GetMergeBonus(const Die& moved, const Die& target) const;
  std::optional<Merge> EvaluateMerge(std::size_t from, std::size_t to) const;
  void ApplyMerge(const Merge& merge);
  void Summon();
  void PowerUp(HandTower& tower);

  const PlaySnapshotData& m_snapshot;
  const Handicaps m_handicaps;
  RandomSource& m_random;
  std::vector<HandTower> m_hand;
  std::vector<Die> m_dice;
  // The values of 1-pip dice: of an average damage dealer, and of an average tower in the hand.
  double m_averageDealerDamage = 0, m_averagePipValue = 0;
  int m_summonPoints, m_summonCost;
  std::size_t m_slotCount;
  std::vector<PlayAction> m_actions;
};

}  // namespace Viza
