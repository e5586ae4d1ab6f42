#include "fixtures/signed_in_player.h"
#include "player/changes/player_cache.h"
#include "rules/constants/lobby.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/towers/viza_type.h"

namespace Viza {

using ReadingPlayerData = SignedInPlayer;

TEST_F(ReadingPlayerData, TheAccountsTotalsReplaceLocalChanges) {
  currencies["CO"] = 100;
  records["player"] = R"({"battle_trophy": 400, "mode_records": "[{\"gameMode\": \"Mirror\", \"win\": 3}]"})";
  ASSERT_TRUE(LoadAccount());
  PlayerCache& cache = PlayerCache::instance();
  cache.UpdateCoins(50);
  cache.battleTrophy = -30;
  EXPECT_EQ(player.Coins(), 150);
  EXPECT_EQ(player.BattleTrophy(), 370);
  EXPECT_EQ(player.GetWinByMode(GameMode::Mirror), 3);
  EXPECT_EQ(player.GetWinByMode(GameMode::Battle), 0);

  currencies["CO"] = 150;
  ASSERT_TRUE(LoadAccount());
  EXPECT_EQ(player.Coins(), 150);
  EXPECT_EQ(player.BattleTrophy(), 400);
}

TEST_F(ReadingPlayerData, InvalidRecordsDoNotAffectOthers) {
  std::string mismatch;
  SetLogSink([&](LogLevel, std::string_view line) {
    if (line.find("data mismatch") != line.npos) mismatch += line.substr(0, line.find(' '));
  });
  records["ticket"] = R"({"CoopReward": "many"})";
  records["season"] = "null";
  records["emoticons"] = R"(["sheep_1"])";
  ASSERT_TRUE(LoadAccount());
  EXPECT_EQ(mismatch, "ticket");
  EXPECT_EQ(player.CoopTickets(), 0);
  EXPECT_EQ(player.emoticons, std::vector{Emoticon::Types::sheep_1});
}

TEST_F(ReadingPlayerData, KeepsOldDataWithoutAPlayerRecord) {
  records["season"] = R"({"Crowns": 5})";
  ASSERT_TRUE(LoadAccount());
  PlayerCache::instance().UpdateCoins(50);
  currencies["CO"] = 7;
  records["season"] = R"({"Crowns": 6})";
  records["player"] = "{";
  EXPECT_FALSE(LoadAccount());
  EXPECT_EQ(player.SeasonCrowns(), 5);
  EXPECT_EQ(player.Coins(), 57);
}

TEST_F(ReadingPlayerData, MissingDecksAreCopiesOfTheFirst) {
  ASSERT_TRUE(LoadAccount());
  EXPECT_TRUE(player.decks.empty());
  EXPECT_TRUE(savedBatches.empty());
  records["decks"] = R"([{"KingTower": "Iron", "Dices": ["Arrow"]}, {"Dices": ["Fire"]}])";
  ASSERT_TRUE(LoadAccount());
  ASSERT_EQ(player.decks.size(), Constants::decksCount);
  EXPECT_EQ(player.decks[4], player.decks[0]);
  EXPECT_EQ(player.decks[1].Dices, std::vector{VizaType::Fire});
  EXPECT_EQ(savedBatches.size(), 1u);
}

TEST_F(ReadingPlayerData, OnlySavedSettingsChangeTheLanguage) {
  std::vector<VimoLanguage> reportedLanguages;
  player.LanguageChanged.Add(&player, [&](VimoLanguage language) { reportedLanguages.push_back(language); });
  ASSERT_TRUE(LoadAccount());
  EXPECT_TRUE(reportedLanguages.empty());
  EXPECT_EQ(player.CountryCode(), "us");
  records["settings"] = R"({"language": 6, "flag_code": "DE"})";
  ASSERT_TRUE(LoadAccount());
  EXPECT_EQ(reportedLanguages, std::vector{VimoLanguage::German});
  EXPECT_EQ(player.CountryCode(), "de");
}

// A selected deck whose index is out of range must count as empty. The index can be wrong, because it is
// stored separately from the decks.
TEST_F(ReadingPlayerData, ASelectedDeckThatDoesNotExistIsEmpty) {
  for (const char* index : {"7", "-1"}) {
    records["selected_deck"] = index;
    ASSERT_TRUE(LoadAccount());
    EXPECT_FALSE(player.IsOnCurrentDeck(VizaType::None));
    EXPECT_EQ(player.GetVizaIndexFromVizaType(VizaType::None), -1);
    EXPECT_FALSE(player.UpdateDeck(0, VizaType::Arrow));
    EXPECT_FALSE(player.UpdateKingTower(KingTowerType::Iron));
    records["decks"] = R"([{"Dices": ["None"]}])";
  }
}

}  // namespace Viza
