#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "rules/towers/tower_types.h"
#include "rules/waves/formula.h"
#include "rules/waves/wave_info.h"

namespace Viza {

/// An obstacle on each player's field when the dungeon starts.
struct InstallGimmickInfo {
  int i = 0;  // row
  int j = 0;  // column
  Gimmick::Types type{};
  ItemTypes itemType = ItemTypes::None;
  int hp = 0;
};
BOOST_DESCRIBE_STRUCT(InstallGimmickInfo, (), (i, j, type, itemType, hp))

/// A die on each player's field when the dungeon starts.
struct InstallTowerInfo {
  int i = 0;
  int j = 0;
  VizaType type{};
  int ml = 0;  // number of pips
};
BOOST_DESCRIBE_STRUCT(InstallTowerInfo, (), (i, j, type, ml))

/// The waves of a dungeon, from its file on the content server. In the formulas, x is the wave.
struct DungeonWaveInfo {
  int hashcode = 0;  // the version of the file
  OrderedMap<int, std::vector<BossType>> bosses;
  std::optional<std::vector<int>> bossScenarios;  // the ticks at which the first, second … boss appears
  OrderedMap<int, OrderedMap<int, MonsterType>> spawnScenarios;  // the keys are the wave and the tick
  float waveTime = 0;
  // Each level after the first adds these shares of `initialHP` and `diffHP`: 0.15 means 15%.
  float levelCoefDiff = 0;
  float levelDiffCoefDiff = 0;
  std::vector<InstallGimmickInfo> gimmickDrawing;
  std::vector<InstallTowerInfo> towerDrawing;
  FormulaOperand initialHP;
  FormulaOperand levelTime;
  FormulaOperand diffHP;
  FormulaOperand coeffSP;

  WaveInfo Get(int wave, int dungeonLevel) const;
  /// Returns a single `None` for a wave without bosses.
  std::vector<BossType> Bosses(int wave) const;
  /// The last wave with bosses, or 0 if no wave has bosses.
  int GetFinalWave() const;

  /// The waves of a dungeon whose file is missing.
  static DungeonWaveInfo Default();

  /// Returns nothing if the text isn't a wave file.
  static std::optional<DungeonWaveInfo> FromJson(std::string_view text, std::string* problem = nullptr);
  std::string ToJson() const;

 private:
  std::int64_t InitialHP(int wave, int dungeonLevel) const;
};
BOOST_DESCRIBE_STRUCT(DungeonWaveInfo, (),
                      (hashcode, bosses, bossScenarios, spawnScenarios, waveTime, levelCoefDiff,
                       levelDiffCoefDiff, gimmickDrawing, towerDrawing, initialHP, levelTime, diffHP,
                       coeffSP))

}  // namespace Viza
