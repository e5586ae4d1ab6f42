#include "rules/bots/bot_deck_info.h"
#include "fixtures/one_world.h"

namespace Viza {
namespace {

using PelkDeck = PelkBotDeckInfo::Deck;

class BotDeckInfoTest : public OneWorld {};

TEST_F(BotDeckInfoTest, ReadsDecksFromTheirNotes) {
  BotDeckInfo::Data data{.trophy = 1000};
  const PelkDeck deck{"id", 1000, 1, "Fire3,Frozen2,Wind1,Electric4,Soul2,Web9-Iron5-141-more"};
  ASSERT_TRUE(PelkBotDeckInfo::MakeBotDeckInfo(GameMode::Battle, deck, data));
  ASSERT_EQ(data.towers.size(), 5U);
  EXPECT_EQ(data.towers[3].towerType, "Electric");
  EXPECT_EQ(data.towers[3].classLevel, 4);
  EXPECT_EQ(data.kingTower.kingTowerType, "Iron");
  EXPECT_EQ(data.kingTower.classLevel, 5);
  EXPECT_NEAR(data.criticalDamage, 150, 10);
  EXPECT_NEAR(data.trophy, 1000, 50);
  EXPECT_EQ(data.botLevel, 7);

  for (const char* note :
       {"", "Fire3,Frozen2,Wind1,Electric4-Iron5-130", "Fire3,Frozen2,Wind1,Electric4,2-Iron5-130",
        "Fire3,Frozen2,Wind1,Electric4,Soul2-Iron5-x", "Fire3,Frozen2,Wind1,Electric4,Soul2-Iron5"})
    EXPECT_FALSE(PelkBotDeckInfo::MakeBotDeckInfo(GameMode::Battle, {"", 0, 1, note}, data)) << note;
  EXPECT_EQ(data.towers.size(), 5U) << "an invalid note must not change the deck";
}

TEST_F(BotDeckInfoTest, DerivesTheBotLevelFromTheDeck) {
  struct Case {
    int trophy, critical;
    float epsilon;
    int level;
  };
  for (const Case& one : {Case{299, 400, 0.8f, 3},
                          {999, 400, 0.7f, 4},
                          {1000, 120, 0.7f, 4},
                          {1000, 140, 0.6f, 6},
                          {1000, 160, 0.5f, 7},
                          {1000, 200, 0.4f, 7},
                          {1000, 240, 0.3f, 9},
                          {1000, 241, 0, 10}}) {
    BotDeckInfo::Data data;
    const std::string note = "Fire3,Frozen2,Wind1,Electric4,Soul2-Iron5-" + std::to_string(one.critical);
    ASSERT_TRUE(PelkBotDeckInfo::MakeBotDeckInfo(GameMode::Battle, {"", one.trophy, 1, note}, data));
    EXPECT_EQ(data.epsilon, one.epsilon) << note;
    EXPECT_EQ(data.botLevel, one.level) << note;
  }
}

TEST_F(BotDeckInfoTest, PicksDecksByTheirProbabilities) {
  const PelkBotDeckInfo decks{{{"a", 0, 0.75f, ""}, {"b", 0, 0.25f, ""}}};
  int first = 0;
  for (int i = 0; i < 1'000; ++i) first += decks.PickDeck().deck_id == "a";
  EXPECT_NEAR(first, 750, 75);
}

TEST_F(BotDeckInfoTest, UsesTheLastDeckIfProbabilitiesAreTooLow) {
  const PelkBotDeckInfo decks{{{"a", 0, 0, ""}, {"b", 0, 0, ""}}};
  for (int i = 0; i < 20; ++i) EXPECT_EQ(decks.PickDeck().deck_id, "b");
}

}  // namespace
}  // namespace Viza
