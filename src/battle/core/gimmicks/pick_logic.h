#pragma once
#include <span>
#include <string>
#include <vector>

#include "rules/battles/battle_types.h"
#include "rules/battles/field_position.h"
#include "rules/random_number_gen.h"

namespace Viza::Gimmick {

/// A random generator with its own seed. Both boards use the same seed, so they get the same obstacles if the
/// same slots are free.
class SeededRandom {
 public:
  explicit SeededRandom(int seed) : m_generator(seed) {}
  int Next(int max) { return Next(0, max); }
  /// Returns a number from `min` up to, but not including, `max`.
  int Next(int min, int max);

 private:
  RandomNumberGen::Generator m_generator;
};

/// The values on which the choice of a wave's obstacles depends.
struct PickArguments {
  Viza::GameMode GameMode = Viza::GameMode::Battle;
  SeededRandom Random;
  int WaveNumber = -1;
  Viza::BossType BossType{};
  int Trophy = 0;  // trophies of the player whose client is the master
  bool IsSkip = false;
  int Tier() const;
  bool IsFirstWave() const { return WaveNumber == 1; }
  bool IsSecondWave() const { return WaveNumber == 2; }
  bool IsNewbie() const { return Tier() < 2; }
  bool IsBeginner() const { return Tier() < 3; }
  std::string ToString() const;
};

/// Chooses the positions, types, hit points and items of a wave's obstacles.
namespace PickLogic {

/// Returns the positions for the first wave.
std::vector<FieldPosition> GetInstallPositions(PickArguments& pick);
// Choose at random, with `pick.Random`. Called in this order for each obstacle.
Types GetType(PickArguments& pick);
int GetHP(PickArguments& pick, Types type);
ItemTypes GetItemType(PickArguments& pick, int hp);

// The choices and their weights. An entry with a weight below 1 is never chosen.
template <class T>
struct Weighted {
  T value;
  int weight;
};
std::array<Weighted<Types>, 2> GetTypeCandidates(int tier);
std::span<const Weighted<int>> GetHpCandidates(Types type);
/// For players up to tier 6, GetItemType uses this list only to decide whether the obstacle may have an item.
std::span<const Weighted<ItemTypes>> GetItemTypeCandidates(int hp);

/// Returns `count` different random indices below `size`, or none if `size` is smaller than `count`.
std::vector<std::size_t> Picks(std::size_t size, SeededRandom& random, std::size_t count);

}  // namespace PickLogic
}  // namespace Viza::Gimmick
