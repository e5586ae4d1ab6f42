#include <gtest/gtest.h>

#include <set>

#include "bots/bot_config.h"
#include "engine/world.h"
#include "rules/bots/alg_extact.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

TEST(AlgExtact, FindsTheGroupForATrophyCount) {
  for (const auto& [trophy, group] : std::initializer_list<std::pair<int, int>>{
           {-1, 0}, {0, 1}, {499, 1}, {500, 2}, {4999, 6}, {2147483646, 7}, {2147483647, -1}})
    EXPECT_EQ(AlgGroupRule::GetGroup(trophy), group) << trophy;
}

TEST(AlgExtact, PicksWithTheExpectedProbabilities) {
  AlgRandomHelper random(1);
  std::set<int> levels, places;
  std::array<int, 3> picked{};
  const std::vector<AlgKindPick> choices{{50, 0}, {50, 1}};
  for (int i = 0; i < 10'000; ++i) {
    levels.insert(random.randRangeInt({3, 5}));
    places.insert(random.PickArray(std::vector{0, 1, 2}));
    ++picked[static_cast<std::size_t>(random.Pick(choices).kind)];
    std::vector list{0, 1, 2, 3};
    random.ShuffleList(list);
    for (int place = 0; place < 4; ++place) ASSERT_NE(list[static_cast<std::size_t>(place)], place);
  }
  EXPECT_EQ(levels, (std::set{3, 4}));
  EXPECT_EQ(places, (std::set{0, 1})) << "the last of several values is never drawn";
  EXPECT_NEAR(picked[0], 5100, 150) << "the first weight should count one more";
  EXPECT_EQ(random.randRangeInt({2, 2}), 2);
  EXPECT_EQ(random.PickArray(std::vector{7}), 7);
  EXPECT_ANY_THROW(random.randRangeInt({3, 2}));
}

TEST(AlgExtact, ASlotWithoutPicksFillsTheDeck) {
  using enum VizaType;
  const AlgRarityClassLevel levels{{4, 4}, {3, 3}, {2, 2}, {1, 1}};
  const std::vector<AlgTower> slots{{.pool = {Tesla}, .picks = {{{100, 1}}}, .classLevelRange = levels},
                                    {.pool = {Fire, Wind, Web, Frozen, Medic}, .classLevelRange = levels},
                                    {.pool = {Soul}, .classLevelRange = levels}};
  AlgRandomHelper random(1);
  const auto towers = AlgExtact::extractTowers(slots, random);
  ASSERT_EQ(towers.size(), 5U);
  EXPECT_EQ(towers[0].classLevel, 2);
  for (const AlgResultTower& tower : towers) {
    EXPECT_NE(tower.towerType, Soul);
    if (tower.towerType == Medic)
      EXPECT_EQ(tower.classLevel, 1) << "without a rarity, the class level should be 1";
  }
  EXPECT_ANY_THROW(AlgExtact::extractTowers({{.pool = {Fire}}}, random)) << "the pool has too few towers";
}

/// The deck file must have decks for all trophy counts, because players with any count can meet bots.
TEST(AlgExtact, DeckFileProvidesFullDecksForAllPlayers) {
  World world({.dataFolder = {}, .virtualUtc = 0});
  const World::Scope scope(world);
  const auto botContent = BotContent::Read();
  EXPECT_GE(botContent->nickNames.size(), 40U);
  AlgRandomHelper random(1);
  for (int trophy = 0; trophy < 9000; trophy += 10) {
    const AlgTotalResult deck = AlgExtact::GetDeck(botContent->botDecks, trophy, random);
    std::set<VizaType> kinds;
    for (const AlgResultTower& tower : deck.towers) kinds.insert(tower.towerType);
    EXPECT_EQ(kinds.size(), 5U) << trophy;
  }
}

}  // namespace
}  // namespace Viza
