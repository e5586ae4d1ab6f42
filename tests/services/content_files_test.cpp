#include <gmock/gmock.h>

#include <filesystem>

#include "engine/format.h"
#include "engine/json.h"
#include "fixtures/content_copy.h"
#include "fixtures/no_errors.h"
#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"
#include "online/protocol_version.h"
#include "services/services.h"

namespace Viza {
namespace {

using ::testing::HasSubstr;

constexpr std::int64_t kWeek = 7 * 86'400;
constexpr std::int64_t kNow = 1'700'000'000;

class ContentFilesTest : public OneWorld {
 protected:
  /// Games of another protocol version get no version_info.
  static ServiceRequest MakeRequest(const std::string& path) {
    return {.path = "/content" + path, .ticket = {}, .body = {}, .protocolVersion = kProtocolVersion};
  }
  std::string Get(const std::string& path, std::int64_t now = kNow) {
    const ServiceReply reply = services.Handle(MakeRequest(path), now);
    return reply.status == 200 ? reply.body : std::to_string(reply.status);
  }
  Services services{{.content = ContentFolderForTestClock(),
                     .generatedContentFolder = ASSETS_BUILT,
                     .logSink = MakeFailOnErrorSink()}};
};

TEST_F(ContentFilesTest, ServesTheFilesThatClientsRequest) {
  EXPECT_EQ(std::ranges::count(Get("/version/version_info"), '\n'), 2);
  EXPECT_EQ(Get("/revision/revision_9.9.9"), "0") << "an unknown version runs the live functions";
  EXPECT_THAT(Get("/mode/mode"), HasSubstr("privateMirror"));
  const std::string picture = Get("/images/leaderboard_title_57.png");
  EXPECT_TRUE(picture.starts_with("\x89PNG"));
  EXPECT_GT(std::stoi(Get("/images/leaderboard_title_57.png.revision")), 404);
}

TEST_F(ContentFilesTest, ReturnsNotFoundForOtherPaths) {
  for (const char* path :
       {"", "/", "/version", "/version/", "/version/..", "/version/../titledata/season.json",
        "/titledata/season.json", "/README.md", "//etc/passwd", "/images//etc/passwd",
        "/images/../../BuildInfo.json", "/images/none.png", "/waveInfo/wave_info_../x.json",
        "/waveInfo/wave_info_D999.json"})
    EXPECT_EQ(Get(path), "404") << path;
}

TEST_F(ContentFilesTest, FollowsNoLinks) {
  const TemporaryFolder folder;
  std::filesystem::create_directory(folder.path / "mode");
  folder.Write("secret", "secret");
  std::filesystem::create_symlink(folder.path / "secret", folder.path / "mode/mode");
  Services linked({.content = folder.path});
  EXPECT_EQ(linked.Handle({"/content/mode/mode", {}, {}}, kNow).status, 404);
}

/// The package is updated while somebody plays alone. The running game doesn't understand the new files.
TEST_F(ContentFilesTest, AreReadAtTheStart) {
  const ContentCopy content(ContentFolderForTestClock());
  const TemporaryFolder generated;
  std::filesystem::copy(ASSETS_BUILT "/content", generated.path / "content",
                        std::filesystem::copy_options::recursive);
  std::filesystem::create_directory_symlink(ASSETS_BUILT "/pictures", generated.path / "pictures");
  Services running({.content = content.folder.path,
                    .generatedContentFolder = generated.path,
                    .logSink = MakeFailOnErrorSink()});
  std::filesystem::remove_all(content.folder.path / "version");
  std::filesystem::remove_all(generated.path / "content");
  for (const char* path : {"/version/version_info", "/waveInfo/wave_info_D001.json"})
    EXPECT_EQ(running.Handle(MakeRequest(path), kNow).status, 200) << path;
}

TEST_F(ContentFilesTest, BrokenContentIsNotServed) {
  const TemporaryFolder folder;
  std::filesystem::create_directory(folder.path / "titledata");
  for (const char* season : {"{", "[]", R"({"number":"three"})"}) {
    folder.Write("titledata/season.json", season);
    EXPECT_THROW(Services({.content = folder.path}), std::runtime_error) << season;
  }
  EXPECT_THROW(Services({.content = folder.path / "none"}), std::runtime_error);
}

TEST_F(ContentFilesTest, ListsTheWavesOfTheCurrentDungeons) {
  const auto getWaveHashes = [this](std::int64_t now) {
    return ReadJson<OrderedMap<std::string, int>>(Get("/waveInfo/wave_info_hashcodes.json", now)).value();
  };
  const auto now = getWaveHashes(kNow), later = getWaveHashes(kNow + 100 * kWeek);
  EXPECT_EQ(*now.Find("D001"), *later.Find("D001"));
  EXPECT_EQ(now.Size(), later.Size());
  int renewed = 0;
  for (const auto& [id, version] : later) {
    EXPECT_NE(version, 0);
    EXPECT_THAT(Get("/waveInfo/wave_info_" + id + ".json", kNow + 100 * kWeek), HasSubstr("bosses"));
    renewed += !now.Contains(id);
  }
  EXPECT_GT(renewed, 2);
}

TEST_F(ContentFilesTest, TitleDataContainsTheCurrentSeason) {
  ServedTitleData titleData(ContentFolderForTestClock() / "titledata");
  std::int32_t knownHash = titleData.GetHashCode();
  for (const std::int64_t now : {kNow, kNow + 30 * kWeek}) {
    EXPECT_TRUE(titleData.UpdateDatedContent(now));
    EXPECT_NE(std::exchange(knownHash, titleData.GetHashCode()), titleData.GetHashCode())
        << "clients would keep the old texts";
    EXPECT_FALSE(titleData.UpdateDatedContent(now + 1)) << "clients would load the same texts again";
    const auto season = ReadJson<Season>(titleData.GetTexts().at("season")).value();
    EXPECT_LE(season.startTimestamp, now);
    EXPECT_GT(TimeHelper::ToTimestamp(season.EndDate()), now);
  }
}

/// Returns the number, name and start of the season that has begun last, from the database.
std::string DescribeSavedSeason(const std::filesystem::path& folder) {
  Database database(folder / "accounts.db", Durability::LosesNothing);
  Rows begun = database.Query(
      "SELECT season->>'number' || ' ' || (season->>'name') || ' ' || (season->>'startTimestamp') FROM "
      "(SELECT text->'$.seasons[#-1]' AS season FROM begun_content)");
  return begun.Next() ? begun.Text(0) : "";
}

/// The operator adds a new season in the evening. It must begin on time, although no player connects before
/// the next day.
TEST_F(ContentFilesTest, ASeasonBeginsOnTimeWithoutRequests) {
  const TemporaryFolder folder;
  const ContentCopy content(ContentFolderForTestClock());
  const auto runMaintenance = [&](std::int64_t since) {
    Services({.dataFolder = folder.path, .content = content.folder.path, .logSink = MakeFailOnErrorSink()})
        .RunMaintenance(since);
  };
  runMaintenance(kNow);
  content.Edit<Season>(TitleDataKey::Season, [](Season& season) {
    season.name = "Frost Keep";
    season.startTimestamp = kNow + 7'200;
  });
  runMaintenance(kNow + 60);
  runMaintenance(kNow + 86'400);
  EXPECT_EQ(DescribeSavedSeason(folder.path), "5 Frost Keep " + std::to_string(kNow + 7'200));
}

/// The operator has entered a wrong year for the next season. At each start, the server must log when the
/// current season ends, so that the operator notices the mistake.
TEST_F(ContentFilesTest, LogsTheEndOfTheSeasonAtEachStart) {
  constexpr int kDay = 86'400, kFarFuture = 1'999'999'999;
  const TemporaryFolder folder;
  const ContentCopy content(ContentFolderForTestClock());
  const auto startServerAndGetLog = [&](int next, std::int64_t now) {
    content.Edit<Season>(TitleDataKey::Season, [&](Season& season) { season.startTimestamp = next; });
    std::string logText;
    const LogSink log = [&](LogLevel, std::string_view line) { logText += line; };
    Services({.dataFolder = folder.path, .content = content.folder.path, .logSink = log}).RunMaintenance(now);
    return logText;
  };
  startServerAndGetLog(kNow - kDay, kNow);
  EXPECT_THAT(startServerAndGetLog(kFarFuture, kNow + kDay), HasSubstr("until 2033-05-18T03:33:19"));
  EXPECT_THAT(startServerAndGetLog(kNow, kNow + 90 * kDay), HasSubstr("until 2033-05-18T03:33:19"))
      << "the date was corrected too late";
  EXPECT_THAT(startServerAndGetLog(kNow + 91 * kDay, kNow + 90 * kDay),
              HasSubstr("until 2024-02-13T22:13:20"));
}

/// The database of an earlier version contains the current season, but not its name. The updated server must
/// continue this season. It must read the name from the content at its first start, and then keep it.
TEST_F(ContentFilesTest, ASeasonContinuesAfterARestart) {
  constexpr int kSeasonStart = kNow - 7 * 86'400;
  const TemporaryFolder folder;
  Database(folder.path / "accounts.db", Durability::LosesNothing)
      .RunScript(Format("CREATE TABLE last_season(one INTEGER PRIMARY KEY, number INTEGER NOT NULL, "
                        "display_number INTEGER NOT NULL, started INTEGER NOT NULL) STRICT;"
                        "INSERT INTO last_season VALUES(1, 43, 41, {0})",
                        kSeasonStart)
                     .c_str());
  const ContentCopy content(ContentFolderForTestClock());
  for (const std::string name : {"Old Walls", "New Walls"}) {
    content.Edit<Season>(TitleDataKey::Season, [&](Season& season) { season.name = name; });
    Services({.dataFolder = folder.path, .content = content.folder.path, .logSink = MakeFailOnErrorSink()})
        .Handle({"/content/mode/mode", {}, {}}, kNow);
    EXPECT_EQ(DescribeSavedSeason(folder.path), "43 Old Walls " + std::to_string(kSeasonStart));
  }
}

}  // namespace
}  // namespace Viza
