/*
 * Tests how the wave data of dungeons is fetched from a simulated content server, retried,
 * refreshed and kept on the device. The tests change `files`, let the cache work for some frames
 * and then count `requests`, as several rules are about requests that must not be sent.
 * `CheckDungeon` asks for a dungeon and returns true once it is there, while the list of hash
 * codes decides which dungeons are fetched again.
 */
#include "core/content/wave_info_cache.h"

#include <filesystem>

#include "engine/device/web.h"
#include "engine/json.h"
#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"
#include "rules/global_common.h"
#include "rules/title_data.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {

/// Simulates a content server with the files in `files`. An empty file simulates a lost connection.
class WaveInfoCacheTest : public OneWorld {
 protected:
  explicit WaveInfoCacheTest(WorldSettings settings = {.dataFolder = {}, .virtualUtc = 1'700'000'000})
      : OneWorld(std::move(settings)) {
    Serve();
    files["hashcodes"] = R"({"D001": 5})";
    files["D001"] = DungeonWaveInfo::Default().ToJson();
  }
  void Serve() {
    AddWebHandler(GlobalCommon::s3Endpoint, [this](const WebRequest& request, const WebReplyCallback& reply) {
      const std::string start = *GlobalCommon::s3Endpoint + "/waveInfo/wave_info_";
      // Cuts off the common start and the last five characters of the address, which leaves a name
      // such as `D001`.
      const std::string name =
          request.address.substr(start.size(), request.address.size() - start.size() - 5);
      ++requests[name];
      // A name that isn't in `files` gets an empty entry here and so also counts as a lost
      // connection.
      reply(files[name].empty() ? 0 : 200, files[name]);
    });
  }

  OrderedMap<std::string, std::string> files;
  OrderedMap<std::string, int> requests;
};

TEST_F(WaveInfoCacheTest, FetchesADungeonOnce) {
  WaveInfoCache& cache = *WaveInfoCache::instance();
  EXPECT_EQ(cache.GetDungeonWaveInfo("D001"), nullptr);
  // The repeated calls may come while the request is still running, and must not send another one.
  for (int i = 0; i < 10; ++i, RunFrames()) cache.CheckDungeon("D001");
  ASSERT_TRUE(cache.CheckDungeon("D001"));
  EXPECT_EQ(cache.GetDungeonWaveInfo("D001")->GetFinalWave(), 15);
  EXPECT_EQ(requests["D001"], 1);
}

TEST_F(WaveInfoCacheTest, ContinuesAfterThreeFailedAttempts) {
  WaveInfoCache& cache = *WaveInfoCache::instance();
  files["lost"] = "";
  files["broken"] = R"({"bosses": 5})";
  // `D001` comes last, so its arrival shows that the failing dungeons before it don't hold it up
  // for good.
  for (const char* id : {"lost", "broken", "D001"}) cache.CheckDungeon(id);
  RunFrames(60);
  EXPECT_EQ(requests["lost"], 3);
  EXPECT_EQ(requests["broken"], 3);
  EXPECT_TRUE(cache.CheckDungeon("D001"));
  cache.CheckDungeon("lost");  // another call starts new attempts
  RunFrames(30);
  EXPECT_EQ(requests["lost"], 6);
}

TEST_F(WaveInfoCacheTest, FetchesChangedDungeonsOnly) {
  WaveInfoCache& cache = *WaveInfoCache::instance();
  cache.UpdateHashcodes();
  RunFrames(20);
  EXPECT_EQ(cache.GetDungeonWaveInfo("D001")->hashcode, 5);
  cache.UpdateHashcodes();
  RunFrames(20);
  EXPECT_EQ(requests["hashcodes"], 1);  // the second update came too soon to send a request
  EXPECT_EQ(requests["D001"], 1);

  files["hashcodes"] = R"({"D001": 6})";
  // Waits until the cache accepts another update; otherwise the new list would not be requested.
  RunFrames(15 * 50);
  cache.UpdateHashcodes();
  RunFrames(20);
  EXPECT_EQ(cache.GetDungeonWaveInfo("D001")->hashcode, 6);
  // An unreadable list must leave the loaded dungeons alone: `D001` stays at two requests, one for
  // code 5 and one for code 6.
  files["hashcodes"] = "oops";
  RunFrames(15 * 50);
  cache.UpdateHashcodes();
  RunFrames(20);
  EXPECT_EQ(requests["D001"], 2);
}

TEST_F(WaveInfoCacheTest, PreloadsTheDungeonsOfTheTitleData) {
  // `WKLY001` isn't in the list of hash codes, so the preload has to take the ids from both arrays
  // of the title data.
  TitleData::instance().Deserialize(
      {{"dungeon", R"({"dungeons": [{"id": "D001"}], "weeklyDungeons": [{"id": "WKLY001"}]})"}});
  files["WKLY001"] = DungeonWaveInfo::Default().ToJson();
  std::string log;
  SetLogSink([&](LogLevel, std::string_view line) { log += std::string(line) + "\n"; });
  WaveInfoCache::instance()->Preload();
  RunFrames(150);
  EXPECT_TRUE(WaveInfoCache::instance()->CheckDungeon("D001"));
  EXPECT_TRUE(WaveInfoCache::instance()->CheckDungeon("WKLY001"));
  EXPECT_TRUE(log.ends_with("[dungeon] WaveInfoCache Preloaded.\n")) << log;
}

// `TemporaryFolder` has to be the first base: its `path` must exist when the world gets its data
// folder, and it is destroyed after the world.
class WaveInfoFilesTest : public TemporaryFolder, public WaveInfoCacheTest {
 protected:
  WaveInfoFilesTest() : WaveInfoCacheTest({.dataFolder = path / "data", .virtualUtc = 1'700'000'000}) {}
};

TEST_F(WaveInfoFilesTest, KeepsFilesForTheNextStart) {
  WaveInfoCache::instance()->UpdateHashcodes();
  RunFrames(20);
  EXPECT_EQ(requests["D001"], 1);

  // A second world on the same folder acts as the next start of the game. The scope makes it the
  // current one, so it needs its own call of `Serve`.
  World next({.dataFolder = path / "data", .virtualUtc = 1'700'000'000});
  const World::Scope scope(next);
  SetLogSink([](LogLevel, std::string_view) {});
  Serve();
  WaveInfoCache::instance()->UpdateHashcodes();
  for (int i = 0; i < 20; ++i) next.RunFrame(0.02f);
  EXPECT_TRUE(WaveInfoCache::instance()->CheckDungeon("D001"));
  // Both worlds share the counters. The list is requested again, but `D001` still has code 5, so
  // its stored file is used.
  EXPECT_EQ(requests["hashcodes"], 2);
  EXPECT_EQ(requests["D001"], 1);
}

TEST_F(WaveInfoFilesTest, DoesNotWriteOutsideItsFolder) {
  // As part of a file name below `data`, this id would climb two levels and end at `path /
  // "outside"`. In the address its slashes become %2F, so it stays one name.
  const std::string id = "/../../outside";
  files["%2F..%2F..%2Foutside"] = DungeonWaveInfo::Default().ToJson();
  WaveInfoCache::instance()->CheckDungeon(id);
  RunFrames(20);
  EXPECT_TRUE(WaveInfoCache::instance()->CheckDungeon(id));
  EXPECT_FALSE(std::filesystem::exists(path / "outside"));
}

}  // namespace Viza
