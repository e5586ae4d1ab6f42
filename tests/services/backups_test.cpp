#include <fstream>

#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"
#include "services/backups.h"
#include "services/database.h"

namespace Viza {
namespace {

constexpr std::int64_t kDay = 86'400, kFirstDay = 1'700'000'000;

class BackupsTest : public OneWorld {
 protected:
  /// Runs a server on these days, in this order and without a restart in between. Each day adds its number to
  /// the database, an hour before the next backup is due.
  void RunServerOnDays(std::initializer_list<std::int64_t> days) {
    Database database(file, Durability::LosesNothing);
    database.RunScript("CREATE TABLE IF NOT EXISTS days(number)");
    Backups backups(file);
    for (const std::int64_t day : days) {
      BackUpAndWait(backups, database, kFirstDay + day * kDay);
      database.Run("INSERT INTO days VALUES(?)", day);
      for (const int hour : {1, 25})  // nothing changes on the next day, so it needs no backup
        BackUpAndWait(backups, database, kFirstDay + day * kDay + hour * 3'600);
    }
  }
  int CountDays(const std::filesystem::path& copy) {
    Database database(copy, Durability::LosesNothing);
    Rows rows = database.Query("SELECT count(*) FROM days");
    return rows.Next() ? static_cast<int>(rows.Int(0)) : 0;
  }
  static void BackUpAndWait(Backups& backups, Database& database, std::int64_t now) {
    do backups.BackUpIfDue(database, now);
    while (backups.IsCopying());
  }
  std::string FindStartError() {
    try {
      RunServerOnDays({});
      return "";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  }
  std::vector<std::string> ListBackups() const {
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(folder.path / "backups"))
      names.push_back(entry.path().filename());
    std::ranges::sort(names);
    return names;
  }

  TemporaryFolder folder;
  const std::filesystem::path file = folder.path / "accounts.db";
};

TEST_F(BackupsTest, KeepsTheLastBackupOfEachOfFiveDays) {
  RunServerOnDays({0, 1});
  RunServerOnDays({1});
  EXPECT_EQ(CountDays(Backups(file).FindNewest()), 3);
  RunServerOnDays({1, 2, 3, 4, 5});
  EXPECT_EQ(ListBackups(),
            (std::vector<std::string>{"accounts-0002-2023-11-15.db", "accounts-0003-2023-11-16.db",
                                      "accounts-0004-2023-11-17.db", "accounts-0005-2023-11-18.db",
                                      "accounts-0006-2023-11-19.db"}));
}

TEST_F(BackupsTest, FindsTheNewestAfterTheClockWasSetBack) {
  RunServerOnDays({400});
  RunServerOnDays({0});
  EXPECT_EQ(Backups(file).FindNewest().filename(), "accounts-0002-2023-11-14.db");
}

TEST_F(BackupsTest, BacksUpChangesBeforeTheServerStops) {
  const auto runWithBackups = [this](bool hasChanges) {
    Database database(file, Durability::LosesNothing);
    database.RunScript("CREATE TABLE IF NOT EXISTS days(number)");
    Backups backups(file);
    backups.BackUpIfDue(database, kFirstDay);
    if (hasChanges) database.Run("INSERT INTO days VALUES(0)");
    backups.BackUpIfDue(database, kFirstDay + 600);  // begins a backup
    if (hasChanges) database.Run("INSERT INTO days VALUES(1)");
    backups.BackUpNow(database);
  };
  runWithBackups(false);
  EXPECT_EQ(Backups(file).FindNewest(), "") << "there was nothing to back up";
  runWithBackups(true);
  const auto copy = Backups(file).FindNewest();
  EXPECT_EQ(CountDays(copy), 2);
  const auto time = std::filesystem::last_write_time(copy);
  runWithBackups(false);
  EXPECT_EQ(std::filesystem::last_write_time(copy), time) << "nothing had changed";
}

/// Without a battery, the machine's clock is wrong after each start, until it gets the time from the
/// internet. Backups made in the meantime must not remove others.
TEST_F(BackupsTest, AClockResetAtEachStartRemovesNoBackups) {
  RunServerOnDays({-1});
  for (int start = 0; start < 5; ++start) RunServerOnDays({-10'000, start / 3});
  EXPECT_EQ(ListBackups(),
            (std::vector<std::string>{"accounts-0001-2023-11-13.db", "accounts-0007-2023-11-14.db",
                                      "accounts-0010-1996-06-28.db", "accounts-0011-2023-11-15.db"}));
}

TEST_F(BackupsTest, IgnoresChangesMadeDuringTheCopy) {
  const std::string text(500'000, 'x');
  {
    Database database(file, Durability::LosesNothing);
    database.RunScript("CREATE TABLE texts(text)");
    Backups backups(file);
    backups.BackUpIfDue(database, kFirstDay);
    for (int i = 0; i < 20; ++i) database.Run("INSERT INTO texts VALUES(?)", text);
    backups.BackUpIfDue(database, kFirstDay + 600);
    const auto change = [&] {
      database.Run("UPDATE texts SET text=text||'!'");
      return std::filesystem::file_size(file.string() + "-wal");
    };
    while (backups.IsCopying()) {
      change();
      backups.BackUpIfDue(database, kFirstDay + 600);
    }
    const auto size = change();
    EXPECT_EQ(change(), size) << "after the backup, the write-ahead log must not grow any further";
  }
  Database copy(Backups(file).FindNewest(), Durability::LosesNothing);
  Rows rows = copy.Query("SELECT count(*), max(text)=? FROM texts", text);
  EXPECT_TRUE(rows.Next() && rows.Int(0) == 20 && rows.Int(1) == 1);
}

TEST_F(BackupsTest, KeepsGoodBackupsWhenTheDatabaseIsDamaged) {
  RunServerOnDays({0, 1, 2, 3, 4});
  const std::vector<std::string> good = ListBackups();
  {
    Database database(file, Durability::LosesNothing);
    Backups backups(file);
    backups.BackUpIfDue(database, kFirstDay + 4 * kDay);
    database.RunScript("INSERT INTO days VALUES(5); PRAGMA wal_checkpoint(TRUNCATE)");
    std::fstream(file).seekp(4'096).write("damaged", 7);
    BackUpAndWait(backups, database, kFirstDay + 5 * kDay);
  }
  EXPECT_EQ(ListBackups(), good);
  EXPECT_EQ(std::exchange(errors, {}).size(), 1U);
}

TEST_F(BackupsTest, RemovesUnfinishedCopies) {
  std::filesystem::create_directories(folder.path / "backups" / "unfinished");
  folder.Write("backups/unfinished/accounts-0001-2023-11-14.db", "half");
  RunServerOnDays({0});
  EXPECT_EQ(ListBackups(), std::vector<std::string>{"accounts-0001-2023-11-14.db"});
}

TEST_F(BackupsTest, ADamagedDatabaseBlocksTheStartUntilRestored) {
  RunServerOnDays({0, 1});
  std::ofstream(file) << std::string(5'000, '?');
  for (const char* when : {"at the first start", "at the second start"}) {
    EXPECT_NE(FindStartError().find("accounts-0002-2023-11-15.db"), std::string::npos) << when;
    EXPECT_FALSE(std::filesystem::exists(file)) << when;
  }
  EXPECT_EQ(std::exchange(errors, {}).size(), 1U) << "expected one error about the damaged file";
  std::filesystem::copy(Backups(file).FindNewest(), file);
  EXPECT_EQ(FindStartError(), "");
  EXPECT_EQ(CountDays(file), 2);
}

TEST_F(BackupsTest, TreatsAnEmptyFileAsADamagedDatabase) {
  RunServerOnDays({0});
  std::filesystem::resize_file(file, 0);  // as if the disk had been full when a backup was copied here
  folder.Write("accounts.db-wal", "of the one before");
  EXPECT_NE(FindStartError().find("accounts-0001-2023-11-14.db"), std::string::npos);
  EXPECT_EQ(std::exchange(errors, {}).size(), 1U);
  std::filesystem::copy(Backups(file).FindNewest(), file);
  EXPECT_EQ(FindStartError(), "");
}

}  // namespace
}  // namespace Viza
