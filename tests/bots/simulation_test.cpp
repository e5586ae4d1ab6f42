#include <gtest/gtest.h>

#include "battle/core/battle.h"
#include "battle/core/towers/king_tower_base.h"
#include "bots/simulation/duels.h"
#include "bots/simulation/simulated_hands.h"
#include "bots/simulation/simulation_config.h"
#include "engine/device/assets.h"
#include "engine/json.h"
#include "rules/towers/viza_type.h"
#include "worlds/temporary_folder.h"

namespace Viza {
namespace {

TEST(Simulation, TheSameSeedGivesTheSameTable) {
  const auto play = [](std::int32_t seed, int threads) {
    return TableOf(PlayDuels(
        6, {.seed = seed}, threads,
        [seed](int duel) { return DrawEqualSides(7, {.type = duel % 2 ? "pelk" : ""}, seed + duel); },
        [](int) {}));
  };
  const std::string table = play(1, 1);
  EXPECT_EQ(play(1, 3), table);
  EXPECT_NE(play(50, 3), table);
  EXPECT_EQ(table.find("did not end"), std::string::npos);
}

TEST(Simulation, TheTableCountsWhoHasWon) {
  DuelReport duel{.winner = 0};
  duel.sides[0].king = KingTowerType::Frozen;
  duel.sides[1].king = KingTowerType::Iron;
  const std::string table = TableOf(std::vector(4, duel));
  std::string line(table, table.find("\nFrozen") + 1);
  line.resize(line.find('\n'));
  EXPECT_TRUE(line.ends_with(" 4   100.0")) << line;
}

TEST(Simulation, PlayDataIsKept) {
  const TemporaryFolder folder;
  SimulatedBattle({.seed = 1, .playData = folder.path / "1.jsonl"}, DrawEqualSides(7, {}, 1)).Play(10);
  EXPECT_GT(std::ranges::count(folder.Read("1.jsonl"), '\n'), 40) << "ten in each second of the wave";
}

TEST(Simulation, ResultsAreReportedWithTheVersionsThatHaveMet) {
  const TemporaryFolder folder;
  auto sides = DrawEqualSides(7, {}, 1);
  sides[0].version = "old";
  sides[1].version = "new";
  sides[1].profile.trophy = 700;
  const SimulatedBattle::Rules rules{.seed = 1, .setId = "versions", .playData = folder.path / "1.jsonl"};
  ASSERT_TRUE(SimulatedBattle(rules, sides).Play(1'800));  // and is gone: only then is the file whole
  const std::string told = folder.Read("1.jsonl");
  for (const char* part : {R"("Player-old")", R"("Opponent-new")", R"(Trophy":700)"})
    EXPECT_NE(told.find(part), told.npos) << part;
}

TEST(Simulation, KingsCastTheirSkills) {
  const BotStrategy strategy{.skills = {"OnAlways"}};
  auto sides = DrawEqualSides(7, strategy, 1);
  for (SimulatedSide& side : sides) side.profile.kingTowers = {{{KingTowerType::Frozen, 1}}};
  SimulatedBattle game({.seed = 1}, sides);
  game.Play(60);
  const World::Scope scope(game.GetWorld());
  for (const Player* side : game.Battle().sides)
    EXPECT_GT(side->VizaField.KingTower()->GetFirstActiveSkill()->LatestUsedTimeStamp, 0);
}

TEST(Simulation, SetsSayWhoPlays) {
  const auto botDecks =
      ReadJson<std::vector<AlgBotDeck>>(ReadAsset("content/bots/botDecks.json").value()).value();
  SimulationData set{.epsilon = 0.5f,
                     .players = {{.dices = {{"Fire", 2}, {"Wind"}, {"Electric"}, {"Frozen"}, {"Soul"}},
                                  .kingTowers = {{"Iron", 1}}}}};
  auto sides = DrawSides(set, botDecks, 1);
  EXPECT_EQ(sides[1].profile.handDices[0].VizaType, VizaType::Fire);
  EXPECT_EQ(sides[1].profile.handDices[0].ClassLevel, 3);
  EXPECT_EQ(sides[1].profile.kingTowers[0].ClassLevel, 2);
  EXPECT_EQ(sides[0].epsilon, 0.5f);
  EXPECT_GT(sides[1].profile.critical, 0) << "else critical hits would do nothing";

  set.stdPlayer = {.trophy = {6000}, .strategy = {.type = "pelk"}};
  sides = DrawSides(set, botDecks, 1);
  EXPECT_EQ(sides[0].profile.trophy, 0);
  EXPECT_EQ(sides[1].profile.trophy, 6000);
  set.sameDeck = true;
  sides = DrawSides(set, botDecks, 1);
  EXPECT_EQ(sides[1].profile.handDices[0].ClassLevel, 3);
  EXPECT_EQ(sides[1].profile.trophy, 0);
  EXPECT_EQ(sides[1].strategy.type, "pelk");

  sides[0].profile.handDices.pop_back();
  EXPECT_ANY_THROW(SimulatedBattle({}, sides)) << "four towers are no hand";
  set.players[0].dices[0].name = "Fier";
  EXPECT_ANY_THROW(DrawSides(set, botDecks, 1));
  const auto config =
      SimulationConfig::GetConfig(ReadAsset("content/bots/default-simulation-config.json").value(), "");
  EXPECT_EQ(config.Choose("brains")->setId, "brains");
  EXPECT_EQ(config.Choose("none")->setId, "equals") << "the first";
}

TEST(Simulation, TellsWhereASetIsWrong) {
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
