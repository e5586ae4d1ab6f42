#include "bots/simulation/duels.h"

#include "battle/core/battle.h"
#include "bots/simulation/run_in_threads.h"
#include "online/rooms/room_client.h"
#include "rules/battles/result_values.h"
#include "rules/constants/board.h"

namespace Viza {

static constexpr int kMaxDuelSeconds = 1'800;

static DuelReport PlayDuel(const std::array<SimulatedSide, 2>& sides, const SimulatedBattle::Rules& rules) {
  SimulatedBattle game(rules, sides);
  const bool isOver = game.Play(kMaxDuelSeconds);
  const World::Scope scope(game.GetWorld());
  const Battle& battle = game.Battle();
  DuelReport report;
  for (std::size_t i = 0; i < report.sides.size(); ++i) {
    const Player& side = *battle.sides[i];
    report.sides[i].king = side.KingType;
    report.sides[i].seat =
        (i == 0 ? "first" : "second") + (sides[i].version.empty() ? "" : ", " + sides[i].version);
    report.sides[i].playerKey = sides[i].playerKey;
    for (int slot = 0; slot < Constants::handVizaCount; ++slot) {
      report.sides[i].towers[static_cast<std::size_t>(slot)] = side.GetVizaType(slot);
      report.sides[i].damage[static_cast<std::size_t>(slot)] = side.HandDamageDealt.At(slot);
    }
  }
  report.wave = battle.GSM->gameStateInfo.waveRound;
  report.seconds = isOver ? battle.GSM->gameTotalDurationSec : kMaxDuelSeconds;
  if (isOver) {
    const auto result =
        RoomClient::Instance().CurrentRoom()->Properties().Get<RoomTable>(StringCache::ResultKey);
    const std::string winner = ResultValues::User.Of(ResultSide::Winner).GetFrom(result);
    report.isDraw = ResultValues::DrawFlag.GetFrom(result);
    if (!winner.empty() && !report.isDraw) report.winner = winner == battle.Player.UserId() ? 0 : 1;
  }
  return report;
}

std::vector<DuelReport> PlayDuels(int count, const SimulatedBattle::Rules& rules, int threads,
                                  const SidesFactory& createSides,
                                  const std::function<void(int done)>& progress,
                                  const std::filesystem::path& playDataFolder) {
  std::vector<DuelReport> reports(static_cast<std::size_t>(count));
  const auto play = [&](int duel) {
    SimulatedBattle::Rules duelRules = rules;
    duelRules.seed = SeedOfGame(rules.seed, duel);
    const auto playDataFile = playDataFolder / (std::to_string(duelRules.seed) + ".jsonl");
    if (!playDataFolder.empty())
      duelRules.playDataPath = playDataFile.string() + ".part";  // renamed when it is complete
    reports[static_cast<std::size_t>(duel)] = PlayDuel(createSides(duelRules.seed), duelRules);
    if (!playDataFolder.empty()) std::filesystem::rename(duelRules.playDataPath, playDataFile);
  };
  RunInThreads(count, threads, play, progress);
  return reports;
}

}  // namespace Viza
