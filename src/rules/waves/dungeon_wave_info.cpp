#include "rules/waves/dungeon_wave_info.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "rules/waves/formula_json.h"

namespace Viza {

namespace {

/// Converts the result of a downloaded formula, which can be any value, into an integer. Limits it, so that
/// later multiplications don't overflow.
std::int64_t ToBoundedInteger(double value) {
  constexpr double kLimit = 1e15;
  return std::isnan(value) ? 0 : static_cast<std::int64_t>(std::clamp(value, -kLimit, kLimit));
}

/// Returns the factor by which the dungeon's level makes monsters stronger.
float LevelFactor(float coefficient, int dungeonLevel) {
  return 1 + coefficient * static_cast<float>(dungeonLevel);
}

}  // namespace

std::int64_t DungeonWaveInfo::InitialHP(int wave, int dungeonLevel) const {
  if (wave <= 1) return 100;
  return ToBoundedInteger(initialHP.Value(wave) * LevelFactor(levelCoefDiff, dungeonLevel));
}

WaveInfo DungeonWaveInfo::Get(int wave, int dungeonLevel) const {
  wave = std::max(wave, 1);
  WaveInfo info;
  info.totalTime = waveTime;
  info.levelTime = static_cast<float>(levelTime.Value(wave));
  info.initialHP = InitialHP(wave, dungeonLevel);
  info.diffHP = ToBoundedInteger(diffHP.Value(wave) * LevelFactor(levelDiffCoefDiff, dungeonLevel));
  info.coeffSP = static_cast<int>(
      std::clamp<std::int64_t>(ToBoundedInteger(coeffSP.Value(wave)), 0, std::numeric_limits<int>::max()));
  if (const auto* scenarios = spawnScenarios.Find(wave)) {
    info.spawnScenarios = *scenarios;
  } else {
    info.Interval(MonsterType::Normal) = info.levelTime;
    info.Interval(MonsterType::Speed) = info.levelTime + 0.25f * waveTime;
    info.Interval(MonsterType::Big) = info.levelTime + 0.5f * waveTime;
  }
  if (const auto* waveBosses = bosses.Find(wave)) {
    info.bossScenarios = bossScenarios.value_or(std::vector{100, 300, 500, 700});
    info.bossScenarios.resize(std::min(info.bossScenarios.size(), waveBosses->size()));
  }
  const int before = std::max(wave - 1, 1);
  const auto hpBefore = static_cast<float>(InitialHP(before, dungeonLevel));
  const auto levelTimeBefore = static_cast<float>(levelTime.Value(before));
  info.bossHP = ToBoundedInteger(levelTimeBefore > 0 ? waveTime * hpBefore / levelTimeBefore : hpBefore);
  return info;
}

std::vector<BossType> DungeonWaveInfo::Bosses(int wave) const {
  const auto* waveBosses = bosses.Find(wave);
  return waveBosses ? *waveBosses : std::vector{BossType::None};
}

int DungeonWaveInfo::GetFinalWave() const {
  int last = 0;
  for (const auto& [wave, _] : bosses) last = std::max(last, wave);
  return last;
}

DungeonWaveInfo DungeonWaveInfo::Default() {
  using enum FormulaOpperator;
  using enum BossType;
  constexpr auto number = &FormulaOperand::Number;
  constexpr auto function = &FormulaOperand::Function;
  const FormulaOperand x = FormulaOperand::X();
  DungeonWaveInfo info;
  info.bosses = {{2, {Snake, Snake}},
                 {4, {Reinforcer}},
                 {6, {Snake, Snake}},
                 {8, {Matrix, Hunter}},
                 {10, {Hunter, Hunter}},
                 {12, {Reinforcer}},
                 {14, {GrimReaper, GrimReaper}},
                 {15, {Healer, Healer, Healer}}};
  info.waveTime = 20;
  info.levelCoefDiff = 0.15f;
  info.levelDiffCoefDiff = 0.15f;
  info.levelTime = number(1.3);
  info.initialHP = function(Mul, function(Floor, function(Pow, x, number(2.3)), number(0)), number(150));
  info.diffHP =
      function(Max, function(Mul, number(10), x), function(Sub, function(Mul, number(250), x), number(1750)));
  info.coeffSP = function(Min, number(6), function(Ceiling, function(Div, x, number(3)), number(0)));
  return info;
}

std::optional<DungeonWaveInfo> DungeonWaveInfo::FromJson(std::string_view text, std::string* problem) {
  return ReadJson<DungeonWaveInfo>(text, problem);
}

std::string DungeonWaveInfo::ToJson() const { return WriteJson(*this, JsonEnumFormat::Numbers); }

}  // namespace Viza
