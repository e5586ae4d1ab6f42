#include "battle/core/gimmicks/pick_logic.h"

#include <array>
#include <cmath>

#include "engine/format.h"
#include "engine/log.h"
#include "rules/ranks/trophy_rule.h"

namespace Viza::Gimmick {

int SeededRandom::Next(int min, int max) {
  const double part = m_generator.NextInt() * (1.0 / std::numeric_limits<std::int32_t>::max());
  return min + static_cast<int>(part * (max - min));
}

int PickArguments::Tier() const { return TrophyRule::GetTier(Trophy); }
std::string PickArguments::ToString() const {
  return Format("[GameMode:{0}].Boss({1}).Wave{2:N2} - Trophy:{3}", GameMode, BossType, WaveNumber, Trophy);
}

namespace PickLogic {
namespace {

template <class T>
T PickWeighted(std::span<const Weighted<T>> list, SeededRandom& random) {
  int total = 0;
  for (const auto& entry : list) total += entry.weight;
  int left = random.Next(total);
  for (const auto& entry : list) {
    if (left >= 0 && left < entry.weight) return entry.value;
    left -= entry.weight;
  }
  return {};
}

// ---- Positions: 1 is an obstacle

using Row = std::string_view;  // five columns, one character each
using BoardPattern = std::array<Row, 3>;
constexpr std::array<Row, 9> kRowPatterns{"10000", "01000", "00100", "00010", "00001",
                                          "10100", "10101", "01010", "00101"};
constexpr std::array<BoardPattern, 4> kBoardPatterns{{{"10001", "00000", "10001"},
                                                      {"01010", "10001", "01010"},
                                                      {"00010", "11011", "01000"},
                                                      {"10000", "10101", "00001"}}};
constexpr std::array<Row, 4> kNewbieRowPatterns{"10000", "00001", "00000", "00000"};
constexpr std::array<BoardPattern, 3> kNewbieBoardPatterns{
    {{"10000", "10000", "10000"}, {"00001", "00001", "00001"}, {"00000", "00000", "11111"}}};
constexpr int kBoardPatternPercent = 70;

template <class BoardPatterns, class Rows>
BoardPattern PickBoardPattern(const BoardPatterns& boardPatterns, const Rows& rows, SeededRandom& random) {
  if (random.Next(0, 100) < kBoardPatternPercent)
    return boardPatterns[static_cast<std::size_t>(random.Next(static_cast<int>(boardPatterns.size())))];
  const auto chosen = Picks(rows.size(), random, 3);
  return {rows[chosen[0]], rows[chosen[1]], rows[chosen[2]]};
}

// ---- Types, hit points and items

/// A weight that changes linearly with the tier.
struct SimpleEquation {
  constexpr SimpleEquation(float x1, float y1, float x2, float y2)
      : a((y2 - y1) / (x2 - x1)), b(y1 - x1 * a) {}
  int FuncToInt(int x) const { return static_cast<int>(std::ceil(a * static_cast<float>(x) + b)); }
  float a, b;
};
constexpr SimpleEquation kRockWeight(1, 100, 15, 55), kSteelBlockWeight(3, 0, 15, 45);

constexpr std::array<Weighted<int>, 3> kRockHPWeights{{{1, 45}, {2, 20}, {3, 5}}};
constexpr std::array<Weighted<int>, 5> kSteelBlockHPWeights{{{1, 400}, {2, 400}, {3, 170}, {4, 29}, {5, 1}}};

using enum ItemTypes;
using Items = std::array<Weighted<ItemTypes>, 6>;
constexpr std::array<Items, 5> kItemWeightsByHP{{
    {{{Shuriken, 20}, {Soul1, 20}, {Summon, 20}, {Change, 15}, {None, 25}}},
    {{{Shuriken, 15}, {Soul2, 15}, {Summon, 15}, {Change, 15}, {None, 40}}},
    {{{Shuriken, 23}, {Soul3, 23}, {Summon, 23}, {Change, 21}, {ChangeWithNSEW, 1}, {None, 9}}},
    {{{Shuriken, 25}, {Soul3, 25}, {Summon, 25}, {Change, 24}, {ChangeWithNSEW, 1}}},
    {{{Shuriken, 20}, {Soul3, 25}, {Summon, 20}, {Change, 25}, {ChangeWithNSEW, 10}}},
}};

/// The items for players up to and including a tier.
struct TierItems {
  int maxTier;
  std::vector<ItemTypes> items;
};
const std::array kTierToItemTypes{TierItems{2, {Soul1, Soul1, None}},
                                  TierItems{4, {Soul1, Soul2, None, Shuriken}},
                                  TierItems{6, {Soul1, Soul2, Soul3, Shuriken, Change}}};

ItemTypes AdjustItemTypeByTier(ItemTypes item, PickArguments& pick, int hp) {
  const int tier = pick.Tier();
  for (const TierItems& entry : kTierToItemTypes) {
    if (tier > entry.maxTier) continue;
    const int count = static_cast<int>(entry.items.size());
    const ItemTypes adjusted = entry.items[static_cast<std::size_t>(pick.Random.Next(count))];
    const bool isSoul = adjusted == Soul1 || adjusted == Soul2 || adjusted == Soul3;
    // `hp + 1` is a soul for one to three hit points, Change for four, and ChangeWithNSEW for five.
    return isSoul ? static_cast<ItemTypes>(hp + 1) : adjusted;
  }
  return item;
}

}  // namespace

std::vector<std::size_t> Picks(std::size_t size, SeededRandom& random, std::size_t count) {
  std::vector<std::size_t> chosen;
  if (size < count) {
    LogWarning("Pick.ArgumentOutOfRangeException");
    return chosen;
  }
  while (chosen.size() < count) {
    const auto index = static_cast<std::size_t>(random.Next(static_cast<int>(size)));
    if (std::ranges::find(chosen, index) == chosen.end()) chosen.push_back(index);
  }
  return chosen;
}

std::vector<FieldPosition> GetInstallPositions(PickArguments& pick) {
  const BoardPattern pattern = pick.IsNewbie()
                                   ? PickBoardPattern(kNewbieBoardPatterns, kNewbieRowPatterns, pick.Random)
                                   : PickBoardPattern(kBoardPatterns, kRowPatterns, pick.Random);
  std::vector<FieldPosition> positions;
  for (std::size_t row = 0; row < pattern.size(); ++row)
    for (std::size_t column = 0; column < pattern[row].size(); ++column)
      if (pattern[row][column] == '1') positions.push_back({static_cast<int>(row), static_cast<int>(column)});
  return positions;
}

std::array<Weighted<Types>, 2> GetTypeCandidates(int tier) {
  return {
      {{Types::Rock, kRockWeight.FuncToInt(tier)}, {Types::SteelBlock, kSteelBlockWeight.FuncToInt(tier)}}};
}
Types GetType(PickArguments& pick) {
  const auto candidates = GetTypeCandidates(pick.Tier());
  return PickWeighted<Types>(candidates, pick.Random);
}

std::span<const Weighted<int>> GetHpCandidates(Types type) {
  if (type == Types::Rock) return kRockHPWeights;
  return kSteelBlockHPWeights;
}
int GetHP(PickArguments& pick, Types type) { return PickWeighted(GetHpCandidates(type), pick.Random); }

std::span<const Weighted<ItemTypes>> GetItemTypeCandidates(int hp) {
  return kItemWeightsByHP[static_cast<std::size_t>(hp - 1)];
}

ItemTypes GetItemType(PickArguments& pick, int hp) {
  ItemTypes item = PickWeighted(GetItemTypeCandidates(hp), pick.Random);
  if (item == None) return None;
  constexpr int kBossItemPercent = 61;
  if (pick.Random.Next(0, 100) < kBossItemPercent) {
    if (pick.BossType == BossType::Snake) item = Summon;
    if (pick.BossType == BossType::Matrix && !pick.IsBeginner() && item != ChangeWithNSEW) item = Change;
    if (pick.BossType == BossType::Hunter && !pick.IsBeginner() && item != Erase) item = Shuriken;
  }
  return AdjustItemTypeByTier(item, pick, hp);
}

}  // namespace PickLogic
}  // namespace Viza::Gimmick
