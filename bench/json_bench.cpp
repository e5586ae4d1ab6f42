#include <benchmark/benchmark.h>

#include "engine/json.h"
#include "records/inbox.h"
#include "records/player_history.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// Measures how long it takes to read a list of `count` equal records.
template <class T>
void ReadRecords(benchmark::State& state, T record, std::size_t count) {
  const std::string text = WriteJson(std::vector<T>(count, record));
  for (auto _ : state) benchmark::DoNotOptimize(ReadJson<std::vector<T>>(text));
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * text.size()));
}

BENCHMARK_CAPTURE(ReadRecords, history,
                  PlayerData_History{.gameId = "GB-kr-1.0-0123456789",
                                     .winnerVizaTypes = std::vector(5, VizaType::Fire),
                                     .winnerVizaAttrs = std::vector<TowerAttr>(5),
                                     .loserVizaTypes = std::vector(5, VizaType::Magnet),
                                     .loserVizaAttrs = std::vector<TowerAttr>(5)},
                  50u)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ReadRecords, mails,
                  Mail{.title = {{"en-US", "A present"}, {"ko-KR", "선물"}},
                       .message = {{"en-US", std::string(200, 'x')}, {"ko-KR", std::string(200, 'x')}},
                       .rewards = std::vector<MailReward>(3)},
                  30u)
    ->Unit(benchmark::kMicrosecond);

}  // namespace Viza
