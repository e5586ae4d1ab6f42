#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "rules/title_data.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

void ApplyTitleData(benchmark::State& state) {
  World world;
  const World::Scope scope(world);
  OrderedMap<std::string, std::string> texts;
  for (const auto& entry : std::filesystem::directory_iterator(ASSETS_SOURCE "/content/titledata")) {
    std::ifstream file(entry.path());
    texts[entry.path().stem()] = {std::istreambuf_iterator<char>(file), {}};
  }
  for (auto _ : state) TitleData::instance().Deserialize(texts);
}
BENCHMARK(ApplyTitleData)->Unit(benchmark::kMillisecond);

/// Measures GetCoopMonster. The benchmark's argument is a GameMode.
void SpawnerGetCoopMonster(benchmark::State& state) {
  World world;
  const World::Scope scope(world);
  MonsterSpawner spawner;
  spawner.Init(GameType::Online, static_cast<GameMode>(state.range(0)));
  int tick = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(spawner.GetCoopMonster(40, tick));
    tick = (tick + 1) % 1000;
  }
}
BENCHMARK(SpawnerGetCoopMonster)
    ->Arg(static_cast<int>(GameMode::Battle))
    ->Arg(static_cast<int>(GameMode::Coop))
    ->Arg(static_cast<int>(GameMode::Dungeon));

}  // namespace Viza
