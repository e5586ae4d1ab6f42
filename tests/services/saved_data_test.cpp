#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>

#include "engine/clock.h"
#include "engine/device/whole_file.h"
#include "engine/draw/window.h"
#include "engine/stage.h"
#include "fixtures/content_copy.h"
#include "fixtures/no_errors.h"
#include "fixtures/temporary_folder.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "records/player_keys.h"
#include "rules/towers/viza_type.h"
#include "services/backups.h"
#include "services/clans/clan_history.h"
#include "services/clans/clans.h"
#include "services/embedded_services.h"
#include "services/functions/tickets.h"
#include "services/leaderboards/daily_league.h"
#include "services/services.h"

namespace Viza {
namespace {

/// One run of the game with its server, using the files of the previous run.
class GameSession {
 public:
  explicit GameSession(const std::filesystem::path& folder)
      : services({.dataFolder = folder / "services",
                  .content = ContentFolderForTestClock(),
                  .logSink = MakeFailOnErrorSink()}),
        world({.dataFolder = folder / "player", .virtualUtc = 1'700'000'000}),
        m_scope(world) {
    SetLogSink(MakeFailOnErrorSink());
    services.Connect(world);
    world.GetStage().LoadScene("HomeScene");
    RunFrames(250);
    EXPECT_TRUE(isPlayerDataReady);
  }

  void RunFrames(int count) {
    while (count-- > 0) {
      StepServices();
      world.RunFrame(0.02f);
    }
  }
  /// Ends the game in the same way as closing its window. Runs no further frame.
  void Quit() {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    {
      Window window("Test");
      window.beforeFrame = [this] { StepServices(); };
      world.GetStage().Quit();
      window.Run(world);
    }
    unsetenv("SDL_VIDEODRIVER");
  }

  EmbeddedServices services;
  World world;

 private:
  void StepServices() { services.Step(m_now += 20, world.GetClock().UnixSeconds()); }

  World::Scope m_scope;
  std::int64_t m_now = 1'000;
};

void ChangeDeckAndSettings() {
  PlayerData& player = PlayerData::instance();
  EXPECT_TRUE(player.UpdateDeck(1, VizaType::Laser));
  player.SetCountryCode("fr");
  player.Save(PlayerDataKey::settings);
}

void ExpectChanges(const std::filesystem::path& folder) {
  const GameSession game(folder);
  const PlayerData& player = PlayerData::instance();
  ASSERT_TRUE(player.CurrentDeck());
  EXPECT_EQ(player.CurrentDeck()->Dices[1], VizaType::Laser);
  EXPECT_EQ(player.CountryCode(), "fr");
}

TEST(SavedData, SurvivesQuittingAtOnce) {
  const TemporaryFolder folder;
  {
    GameSession game(folder.path);
    ChangeDeckAndSettings();
    game.Quit();
  }
  EXPECT_NE(Backups(folder.path / "services/accounts.db").FindNewest(), "")
      << "the server should make a backup";
  ExpectChanges(folder.path);
}

TEST(SavedData, SurvivesAKilledProcess) {
  const TemporaryFolder folder;
  const auto playUntilKilled = [&] {
    GameSession game(folder.path);
    ChangeDeckAndSettings();
    game.RunFrames(200);  // a change may have to wait some seconds for the previous one
    std::raise(SIGKILL);
  };
  EXPECT_EXIT(playUntilKilled(), testing::KilledBySignal(SIGKILL), "");
  ExpectChanges(folder.path);
}

/// The members of one clan could fill the disk otherwise. They see the numbers of their texts, so they can
/// write each fiftieth one into another clan.
TEST(ClanHistory, KeepsALimitedNumberOfEachClansTexts) {
  Database database({}, Durability::LosesNothing);
  ClanHistory::EnsureTables(database);
  ClanHistory history(database);
  constexpr int kAdded = 5'200;
  for (int i = 0; i < kAdded; ++i) {
    history.AddText("Owls", std::to_string(i), 1);
    if (database.GetLastInsertedId() % 50 == 49) history.AddText("Larks", "hello", 1);
  }
  Rows kept = database.Query("SELECT count(*), min(body+0) FROM clan_history GROUP BY clan ORDER BY clan");
  EXPECT_TRUE(kept.Next() && kept.Int(0) > 100);
  EXPECT_TRUE(kept.Next() && kept.Int(0) == 5'000) << kept.Int(0);
  EXPECT_EQ(kept.Int(0) + kept.Int(1), kAdded) << "the newest should be kept";
}

TEST(SavedData, KeepsClansWhenNamesBecomeCaseInsensitive) {
  Database database({}, Durability::LosesNothing);
  Clans::EnsureTables(database);
  database.RunScript(
      "INSERT INTO clans(id, name, folded, info, created, updated) VALUES('1', 'Élan', 'Élan', '{}', 0, 0), "
      "('2', 'Москва', 'Москва', '{}', 0, 0), ('3', 'москва', 'москва', '{}', 0, 0)");
  Clans::EnsureTables(database);
  EXPECT_EQ(Clans(database).Search("éLAN").Data.size(), 1u);
  EXPECT_EQ(Clans(database).Search("МОСКВА").Data.size(), 1u)
      << "clans whose names only differ in case must not be changed";
}

/// The first player applied before version 1.1, when the address itself was stored.
TEST(SavedData, ContainsNoAddressesOfClanApplicants) {
  Database database({}, Durability::LosesNothing);
  database.RunScript(
      "CREATE TABLE players(id INTEGER PRIMARY KEY, playfab_id TEXT, title_id TEXT);"
      "CREATE TABLE documents(player INTEGER, key TEXT, value TEXT);"
      "INSERT INTO players VALUES(1, '', ''), (2, '', '')");
  Clans::EnsureTables(database);
  Clans clans(database);
  ASSERT_TRUE(clans.TryCreate({.id = "Owls", .name = "Owls"}, 1, 1'700'000'000));
  database.RunScript("INSERT INTO clan_outsiders VALUES('Owls', 1, 0, 1700000000, '3221225985')");
  clans.TryApply("Owls", 2, 1'700'000'000, "192.0.2.1");
  Clans::EnsureTables(database);
  Rows addresses = database.Query("SELECT address FROM clan_outsiders ORDER BY player");
  EXPECT_TRUE(addresses.Next() && addresses.Text(0).empty());
  EXPECT_TRUE(addresses.Next() && addresses.Text(0).size() > 40) << "it should be stored as a hash";
}

TEST(SavedData, MigratesLeaguesToOneRowPerDay) {
  Database database({}, Durability::LosesNothing);
  database.RunScript(
      "CREATE TABLE players(id INTEGER PRIMARY KEY); INSERT INTO players VALUES(7);"
      "CREATE TABLE league(player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, day INTEGER NOT "
      "NULL, tier INTEGER NOT NULL, number INTEGER NOT NULL, wins INTEGER NOT NULL, entered INTEGER NOT "
      "NULL) "
      "STRICT; CREATE INDEX league_groups ON league(day, tier, number);"
      "INSERT INTO league VALUES(7, 19680, 5, 1, 12, 3)");
  for (int start = 0; start < 2; ++start) DailyLeague::EnsureTables(database);
  database.RunScript("INSERT INTO league SELECT player, day+1, tier, number, 0, 3, 0 FROM league");
  Rows wins = database.Query("SELECT group_concat(wins) FROM league");
  EXPECT_TRUE(wins.Next() && wins.Text(0) == "12,0");
}

TEST(SavedData, ReturnsOnlyTheTicketsOfInterruptedMirrorGames) {
  Database database({}, Durability::LosesNothing);
  database.RunScript(
      "CREATE TABLE documents(player, key, value, UNIQUE(player, key));"
      "INSERT INTO documents VALUES(1, '.mirror_game', '\"kr-1.0.0-GMR-7\"'), (2, '.mirror_game', 'false')");
  for (int start = 0; start < 2; ++start) RefundInterruptedMirrorGames(database);
  Rows tickets = database.Query(
      "SELECT group_concat(player || ':' || (value->>'MirrorMode')) FROM documents WHERE key='ticket'");
  EXPECT_TRUE(tickets.Next() && tickets.Text(0) == "1:1");
}

/// Starts the server with a database from 2026. Its tables must then have the same columns as those of a new
/// database.
TEST(SavedData, UpgradesAnOldDatabaseToTheCurrentTables) {
  const TemporaryFolder old, empty;
  Database(old.path / "accounts.db", Durability::LosesNothing)
      .RunScript(ReadWholeFile(ASSETS_SOURCE "/../tests/services/accounts_of_2026.sql")->c_str());
  const auto tablesAfterUse = [](const std::filesystem::path& folder, bool isNew) {
    {
      Services services({.dataFolder = folder, .logSink = MakeFailOnErrorSink()});
      const std::string device = R"({"CreateAccount":true,"CustomId":"a device"})";
      const auto reply = ReadJson<AccountReply>(
          services.Handle({"/account/LoginWithCustomID", "", device}, 1'766'700'000).body);
      const auto login = FromJson<LoginResult>(reply->data);
      EXPECT_TRUE(login && login->NewlyCreated == isNew) << reply->errorMessage;
    }
    Database database(folder / "accounts.db", Durability::LosesNothing);
    std::string tables;
    for (Rows rows =
             database.Query("SELECT made.name, part.name, part.type, part.\"notnull\", part.dflt_value FROM "
                            "sqlite_schema made "
                            "LEFT JOIN pragma_table_xinfo(made.name) part ORDER BY made.name, part.cid");
         rows.Next(); tables += '\n')
      for (int column = 0; column < 5; ++column) tables += rows.Text(column) + ' ';
    return tables;
  };
  EXPECT_EQ(tablesAfterUse(old.path, false), tablesAfterUse(empty.path, true));
}

TEST(SavedData, AddsNewColumnsToATable) {
  Database database({}, Durability::LosesNothing);
  const auto createTable = [&](const std::string& columns) {
    database.EnsureTables(("CREATE TABLE IF NOT EXISTS birds(" + columns + ") STRICT").c_str());
  };
  createTable("name TEXT NOT NULL");
  database.Run("INSERT INTO birds VALUES('lark')");
  for (int start = 0; start < 2; ++start) createTable("name TEXT NOT NULL, eggs INTEGER NOT NULL DEFAULT 4");
  {
    Rows birds = database.Query("SELECT eggs FROM birds");
    EXPECT_TRUE(birds.Next() && birds.Int(0) == 4);
  }
  for (const char* columns : {"name TEXT NOT NULL, eggs INTEGER NOT NULL DEFAULT 4, nest TEXT NOT NULL",
                              "name TEXT NOT NULL, nest TEXT, eggs INTEGER NOT NULL DEFAULT 4",
                              "name TEXT NOT NULL", "name TEXT NOT NULL, eggs TEXT NOT NULL DEFAULT 4"})
    EXPECT_THROW(createTable(columns), std::runtime_error) << columns;
}

}  // namespace
}  // namespace Viza
