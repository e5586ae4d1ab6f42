#include <gtest/gtest.h>

#include <set>

#include "battle/core/battle.h"
#include "bots/simulation/duels.h"
#include "bots/simulation/simulated_sides.h"
#include "bots/simulation/simulation_config.h"
#include "engine/device/assets.h"
#include "engine/json.h"
#include "fixtures/temporary_folder.h"
#include "records/results/read_game_result.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

TEST(Simulation, TheSameSeedGivesTheSameTable) {
  const auto play = [](std::int32_t seed, int threads) {
    return FormatReport(PlayDuels(
        6, {.seed = seed}, threads,
        [](std::int32_t own) { return PickEqualSides(7, {.type = own % 2 ? "pelk" : ""}, own); },
        [](int) {}));
  };
  const std::string table = play(1, 1);
  EXPECT_EQ(play(1, 3), table);
  EXPECT_NE(play(50, 3), table);
  EXPECT_EQ(table.find("did not end"), std::string::npos);
}

TEST(Simulation, DifferentSeedsGiveDifferentGames) {
  constexpr int kSeeds = 3, kGames = 1'000;
  std::set<std::int32_t> games;
  for (int seed = 1; seed <= kSeeds; ++seed)
    for (int game = 0; game < kGames; ++game) games.insert(SeedOfGame(seed, game));
  EXPECT_EQ(games.size(), kSeeds * kGames);
}

TEST(Simulation, DrawIfBothKingsFall) {
  const auto getOutcomeWith = [](std::array<int, 2> hitPoints) {
    SimulatedBattle game({.seed = 1}, PickEqualSides(7, {}, 1));
    game.Play(1);
    const World::Scope scope(game.GetWorld());
    for (std::size_t side : {0, 1}) game.Battle().sides[side]->HP = hitPoints[side];
    EXPECT_TRUE(game.Play(1));
    return ReadGameResult(*game.Battle().Result(), "", "Player", 0).Outcome();
  };
  EXPECT_EQ(getOutcomeWith({0, 0}), BattleOutcome::Draw);
  EXPECT_EQ(getOutcomeWith({1, 0}), BattleOutcome::Won);
  EXPECT_EQ(getOutcomeWith({0, 1}), BattleOutcome::Lost);
}

TEST(Simulation, ChoosesBotsLikeTheRealGame) {
  const auto botDecks =
      ReadJson<std::vector<AlgBotDeck>>(ReadAsset("content/bots/botDecks.json").value()).value();
  for (const auto& [trophy, streak] : {std::pair{1'000, 3}, {3'000, -3}, {600, 0}}) {
    const auto sides = PickPersonAndBot(trophy, streak, {}, botDecks, 1);
    EXPECT_EQ(sides[0].profile.trophy, trophy);
    EXPECT_NEAR(sides[1].profile.trophy, trophy, 50) << "win streak: " << streak;
    EXPECT_EQ(sides[1].strategy.type, "pelk");
  }
  EXPECT_EQ(PickPersonAndBot(600, 0, {}, botDecks, 1, GameMode::Dungeon)[1].profile.nickName, "Supporter");
  EXPECT_NE(PickPersonAndBot(600, 0, {}, botDecks, 1, GameMode::Coop)[1].profile.nickName, "Supporter");
}

/// Returns the line of the table that begins with the name.
std::string FindLine(const std::string& name, const std::string& table) {
  std::string line(table, table.find("\n" + name) + 1);
  line.resize(line.find('\n'));
  return line;
}

TEST(Simulation, WinRatesIgnoreSharedKingsAndTowers) {
  using enum VizaType;
  DuelReport duel{.winner = 0};
  duel.sides[0] = {.king = KingTowerType::Frozen, .towers = {Fire, Wind, Steel, Web, Laser}};
  duel.sides[1] = {.king = KingTowerType::Iron, .towers = {Fire, Fire, Fire, Fire, Tesla}};
  std::vector duels(16, duel);
  duel.sides[1] = duel.sides[0];
  duels.insert(duels.end(), 20, duel);
  duels.push_back({.isDraw = true});
  const std::string table = FormatReport(duels);
  for (const std::string name : {"Frozen ", "Wind", "Frozen Fire Laser Steel Web Wind"})
    EXPECT_NE(FindLine(name, table).find(" 16   100.0  37.5"), table.npos) << FindLine(name, table);
  EXPECT_NE(FindLine("Tesla", table).find(" 16     0.0  37.5"), table.npos) << FindLine("Tesla", table);
  EXPECT_NE(FindLine("Fire", table).find(" 0   both had it"), table.npos) << FindLine("Fire", table);
  EXPECT_NE(table.find("Draws: 1."), table.npos) << table;
}

TEST(Simulation, TableSeparatesPlayersWithTheSameDeck) {
  const Simulation::Player player{.dices = {{"Fire"}, {"Wind"}, {"Electric"}, {"Frozen"}, {"Soul"}},
                                  .kingTowers = {{"Iron"}}};
  SimulationData set{.players = {player, player}};
  for (const BotViza& dice : player.dices) set.players[1].strategy.noPowerups.push_back(dice.name);
  const std::string table = FormatReport(
      PlayDuels(6, {.seed = 1}, 2, [&](std::int32_t seed) { return PickDuelSides(set, {}, seed); }, {}));
  EXPECT_NE(FindLine("players.0", table).find(" 100.0 "), table.npos) << table;
  EXPECT_NE(FindLine("players.1", table).find(" 0.0 "), table.npos) << table;
}

TEST(Simulation, PlayDataIsWrittenToAFile) {
  const TemporaryFolder folder;
  SimulatedBattle({.seed = 1, .playDataPath = folder.path / "1.jsonl"}, PickEqualSides(7, {}, 1)).Play(10);
  EXPECT_GT(std::ranges::count(folder.Read("1.jsonl"), '\n'), 40)
      << "there should be about ten lines per second of the wave";
}

TEST(Simulation, PlayDataEndsWithTheResultAndVersions) {
  const TemporaryFolder folder;
  auto sides = PickEqualSides(7, {}, 1);
  sides[0].version = "old";
  sides[1].version = "new";
  sides[1].profile.trophy = 700;
  const SimulatedBattle::Rules rules{.seed = 1, .setId = "versions", .playDataPath = folder.path / "1.jsonl"};
  ASSERT_TRUE(SimulatedBattle(rules, sides).Play(1'800));
  std::string playData = folder.Read("1.jsonl");
  playData.erase(0, playData.rfind('\n', playData.size() - 2));
  for (const char* part : {R"("Player-old")", R"("Opponent-new")", R"(Trophy":700)"})
    EXPECT_NE(playData.find(part), playData.npos) << part << " is missing in the last line";
}

TEST(Simulation, KingsCastTheirSkills) {
  const BotStrategy strategy{.skills = {"OnAlways"}};
  auto sides = PickEqualSides(7, strategy, 1);
  for (SimulatedSide& side : sides) side.profile.kingTowers = {{{KingTowerType::Frozen, 1}}};
  SimulatedBattle game({.seed = 1}, sides);
  game.Play(60);
  const World::Scope scope(game.GetWorld());
  for (const Player* side : game.Battle().sides) EXPECT_GT(side->ActiveSkillUseCount, 0);
}

TEST(Simulation, SetsDefineDecksAndStrategies) {
  const auto botDecks =
      ReadJson<std::vector<AlgBotDeck>>(ReadAsset("content/bots/botDecks.json").value()).value();
  SimulationData set{.epsilon = 0.5f,
                     .players = {{.dices = {{"Fire", 2}, {"Wind"}, {"Electric"}, {"Frozen"}, {"Soul"}},
                                  .kingTowers = {{"Iron", 1}}}}};
  auto sides = PickDuelSides(set, botDecks, 1);
  EXPECT_EQ(sides[1].profile.handDices[0].VizaType, VizaType::Fire);
  EXPECT_EQ(sides[1].profile.handDices[0].ClassLevel, 3);
  EXPECT_EQ(sides[1].profile.kingTowers[0].ClassLevel, 2);
  EXPECT_EQ(sides[0].epsilon, 0.5f);
  EXPECT_GT(sides[1].profile.criticalDamage, 0)
      << "without this bonus, critical hits would do no extra damage";

  set.stdPlayer = {.trophy = {6000}, .strategy = {.type = "pelk"}};
  sides = PickDuelSides(set, botDecks, 1);
  EXPECT_EQ(sides[0].profile.trophy, 0);
  EXPECT_EQ(sides[1].profile.trophy, 6000);
  set.sameDeck = true;
  sides = PickDuelSides(set, botDecks, 1);
  EXPECT_EQ(sides[1].profile.handDices[0].ClassLevel, 3);
  EXPECT_EQ(sides[1].profile.trophy, 0);
  EXPECT_EQ(sides[1].strategy.type, "pelk");

  sides[0].profile.handDices.pop_back();
  EXPECT_ANY_THROW(SimulatedBattle({}, sides)) << "a hand needs five towers";
  set.players[0].dices[0].name = "Fier";
  EXPECT_ANY_THROW(PickDuelSides(set, botDecks, 1));
  const auto config =
      SimulationConfig::GetConfig(ReadAsset("content/bots/default-simulation-config.json").value(), "");
  EXPECT_EQ(config.FindSetOrFirst("brains")->setId, "brains");
  EXPECT_EQ(config.FindSetOrFirst("none")->setId, "equals") << "an unknown name should choose the first set";
}

TEST(Simulation, ReportsWhereASetIsInvalid) {
  const std::string hand = R"("kingTowers": [{"name": "Iron"}], "dices": [{"name": "Wind"}, {"name": "Soul"},
      {"name": "Steel"}, {"name": "Web"}, {"name": ")";
  const auto problemOf = [](const std::string& set) -> std::string {
    try {
      SimulationConfig::GetConfig(R"({"data": {"a": {)" + set + "}}}", "file");
      return "";
    } catch (const std::exception& mistake) {
      return mistake.what();
    }
  };
  const auto withPlayer = [](const std::string& player) { return R"("players": [{)" + player + "}]"; };
  EXPECT_EQ(problemOf(withPlayer(hand + R"(Fire"}])")), "");
  const std::pair<std::string, std::string_view> mistakes[] = {
      {withPlayer(hand + R"(None"}])"), "players.0.dices.4.name"},
      {withPlayer(R"("trophy": [100], "strategy": {"skills": ["OnDangr"]})"), "players.0.strategy.skills.0"},
      {withPlayer(R"("trophy": [100], "strategy": {"noMerges": ["Fier"]})"), "players.0.strategy.noMerges.0"},
      {withPlayer(R"("trophy": [100])") + R"(, "setId": "../a")", "setId"},
      {withPlayer(R"("trophy": [100])") + R"(, "gameMode": "Coop")", "gameMode"},
      {R"("players": [])", "players"},
  };
  for (const auto& [set, place] : mistakes)
    EXPECT_TRUE(problemOf(set).starts_with("file: data.a." + std::string(place) + ":")) << problemOf(set);
}

}  // namespace
}  // namespace Viza
