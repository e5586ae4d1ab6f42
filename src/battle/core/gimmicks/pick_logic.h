#pragma once
#include <span>
#include <string>
#include <vector>

#include "rules/battles/battle_types.h"
#include "rules/battles/field_position.h"
#include "rules/random_number_gen.h"

namespace Viza::Gimmick {

/// Chance of its own for each board: with one seed both boards get the same obstacles.
class SeededRandom {
 public:
  explicit SeededRandom(int seed) : m_generator(seed) {}
  int Next(int max) { return Next(0, max); }
  /// From the first up to but not including the second.
  int Next(int min, int max);

 private:
  RandomNumberGen::Generator m_generator;
};

/// What the choice of a wave's obstacles depends on.
struct PickArguments {
  Viza::GameMode GameMode = Viza::GameMode::Battle;
  SeededRandom Random;
  int WaveNumber = -1;
  Viza::BossType BossType{};
  int Trophy = 0;  // of the master's player
  bool IsSkip = false;
  int Tier() const;
  bool IsFirstWave() const { return WaveNumber == 1; }
  bool IsSecondWave() const { return WaveNumber == 2; }
  bool IsNewbie() const { return Tier() < 2; }
  bool IsBeginner() const { return Tier() < 3; }
  std::string ToString() const;
};

/// Which obstacles a wave brings, where they stand and what is in them.
namespace PickLogic {

/// The first wave's pattern.
std::vector<FieldPosition> GetInstallPositions(PickArguments& pick);
// For each obstacle: its type, then its hit points, then its item
Types GetType(PickArguments& pick);
int GetHP(PickArguments& pick, Types type);
ItemTypes GetItemType(PickArguments& pick, int hp);

// What they choose from. A weight below 1 is never chosen, but shifts those behind it.
template <class T>
struct Weighted {
  T value;
  int weight;
};
std::array<Weighted<Types>, 2> GetTypeCandidates(int tier);
std::span<const Weighted<int>> GetHpCandidates(Types type);
/// Up to tier 6 a list of its own replaces what is chosen.
std::span<const Weighted<ItemTypes>> GetItemTypeCandidates(int hp);

/// As many different places of a list, in the order of choice; none when the list is shorter.
std::vector<std::size_t> Picks(std::size_t size, SeededRandom& random, std::size_t count);

}  // namespace PickLogic
}  // namespace Viza::Gimmick
