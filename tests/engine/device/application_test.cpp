/*
 * Checks what the engine takes from its surroundings: a device id tied to the data folder, program
 * arguments, the desktop's sleep and link functions, and times written as ISO 8601 text. The first
 * two need a world of their own with special settings, made current by a Scope. The screen tests
 * replace the desktop with callbacks that record what the engine asks for.
 */
#include "engine/device/application.h"

#include "engine/device/screen.h"
#include "engine/device/zoned_time.h"
#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"

namespace Engine {
namespace {

// Each call stands for one start of the program. The id is copied out before the scope and the
// world end, so equal results from two calls must come from what the folder keeps.
std::string DeviceIdIn(const char* folder) {
  World world({.dataFolder = folder});
  const World::Scope scope(world);
  return Application::current->deviceId;
}

TEST(Application, HasAStableDeviceIdForEachFolder) {
  const TemporaryFolder temporary;
  const std::filesystem::path& folder = temporary.path;
  const std::string id = DeviceIdIn((folder / "player").c_str());
  EXPECT_EQ(id.size(), 32u);
  EXPECT_EQ(DeviceIdIn((folder / "./player").c_str()), id);
  EXPECT_NE(DeviceIdIn((folder / "friend").c_str()), id) << "two players on one machine are two accounts";
  // The id must travel with the folder's contents. An id computed from the path would change here.
  std::filesystem::rename(folder / "player", folder / "carried away");
  EXPECT_EQ(DeviceIdIn((folder / "carried away").c_str()), id);
}

TEST(Application, FindsArgumentsByTheirKey) {
  // With a repeated key the first value wins, and a key at the very end has no value to return.
  World world({.arguments = {"game", "--config", "a.json", "--config", "b.json", "--last"}});
  const World::Scope scope(world);
  EXPECT_EQ(ArgumentAfter("--config"), "a.json");
  EXPECT_EQ(ArgumentAfter("--last"), std::nullopt);
  EXPECT_EQ(ArgumentAfter("--missing"), std::nullopt);
}

class Screen : public OneWorld {};

TEST_F(Screen, OpensWebPagesOnly) {
  std::vector<std::string> opened;
  SetDesktop({.setSleepAllowed = {}, .openAddress = [&](const std::string& address) {
                opened.push_back(address);
                return true;
              }});
  const std::vector<std::string> good = {"https://example.com/a?b=c&d", "http://localhost:1",
                                         "market://details?id=example.towerquorin"};
  for (const std::string& address : good) EXPECT_TRUE(OpenAddress(address));
  for (const std::string address : {"", "file:///etc/passwd", "--help", "javascript:alert(1)", "market://x",
                                    "https://a b", "https://a\nb", "ftp://a"})
    EXPECT_FALSE(OpenAddress(address)) << address;
  // Comparing the whole list also shows that no refused address reached the desktop, and that the
  // accepted ones arrived unchanged and in order.
  EXPECT_EQ(opened, good);
}

TEST_F(Screen, StaysAwakeOnRequest) {
  bool isSleepAllowed = true;
  SetDesktop({.setSleepAllowed = [&](bool allowed) { isSleepAllowed = allowed; }, .openAddress = {}});
  const int before = ScreenSleepTimeout();
  SetScreenSleepTimeout(kNeverSleeps);
  EXPECT_FALSE(isSleepAllowed);
  SetScreenSleepTimeout(before);
  EXPECT_TRUE(isSleepAllowed);
}

TEST_F(Screen, SleepsWhileTheWindowIsNotInUse) {
  bool isSleepAllowed = true;
  SetDesktop({.setSleepAllowed = [&](bool allowed) { isSleepAllowed = allowed; }});
  SetScreenSleepTimeout(kNeverSleeps);
  struct Case {
    WindowState window;
    bool sleeps, sleepsDespiteKeepAwake;
  };
  // Keeping awake without focus helps a visible window only. A hidden window lets the screen sleep
  // even if it reports focus.
  const Case cases[] = {{{.isVisible = true, .hasFocus = true}, false, false},
                        {{.isVisible = true, .hasFocus = false}, true, false},
                        {{.isVisible = false, .hasFocus = false}, true, true},
                        {{.isVisible = false, .hasFocus = true}, true, true}};
  for (const Case& c : cases) {
    ReportWindowState(c.window);
    EXPECT_EQ(isSleepAllowed, c.sleeps);
    SetKeepAwakeUnfocused(true);
    EXPECT_EQ(isSleepAllowed, c.sleepsDespiteKeepAwake);
    SetKeepAwakeUnfocused(false);
    EXPECT_EQ(isSleepAllowed, c.sleeps);
  }
}

TEST(ZonedTime, ConvertsToAndFromIso8601) {
  const std::pair<const char*, std::int64_t> cases[] = {
      // Text, and its Unix time in units of 100 nanoseconds
      {"2023-11-14T22:13:20+00:00", 17'000'000'000'000'000},
      {"2023-11-15T07:13:20.5+09:00", 17'000'000'000'000'000 + 5'000'000},
      {"2023-11-14T18:43:20.0000001-03:30", 17'000'000'000'000'000 + 1},
      {"1969-12-31T23:59:59.9+00:00", -1'000'000}};
  // Each text must also come back unchanged, with its own offset and no padding zeros. For
  // example, 07:13:20.5+09:00 is 22:13:20.5 UTC on the day before, and the half second adds
  // 5,000,000 units.
  for (const auto& [text, ticks] : cases) {
    const auto time = FromIso8601(text);
    ASSERT_TRUE(time) << text;
    EXPECT_EQ(time->utc.time_since_epoch().count(), ticks) << text;
    EXPECT_EQ(ToIso8601(*time), text);
  }
  EXPECT_EQ(FromIso8601("2023-11-14T22:13:20Z"), FromIso8601("2023-11-14T22:13:20+00:00"));
  // Among these are a day that doesn't exist, an hour of 24, a missing offset, an offset without
  // its colon, and eight decimals where 100 ns allows seven.
  for (const char* wrong : {"", "2023-11-14", "2023-02-30T00:00:00Z", "2023-11-14T24:00:00Z",
                            "2023-11-14T22:13:20", "2023-11-14T22:13:20.Z", "2023-11-14T22:13:20.12345678Z",
                            "2023-11-14T22:13:20+0900", "2023-11-14T22:13:20Zx", "+023-11-14T22:13:20Z"})
    EXPECT_EQ(FromIso8601(wrong), std::nullopt) << wrong;
}

}  // namespace
}  // namespace Engine
