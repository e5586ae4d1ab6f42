/*
 * Checks what survives a restart and what happens when files are damaged, unreadable or in the
 * way. Most tests call RunInNewWorld once per simulated start of the program, on a temporary
 * folder that outlives the worlds. They then inspect the files directly or read the values back in
 * another world. An empty folder path stands for running without storage, where values last as
 * long as their world.
 */
#include <unistd.h>

#include "engine/device/assets.h"
#include "engine/device/data_files.h"
#include "engine/device/preferences.h"
#include "engine/device/protected_storage.h"
#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"

namespace Engine {
namespace {

/// Runs a block in a new world with this data folder, then destroys the world. Returns its log.
template <class F>
std::string RunInNewWorld(const std::filesystem::path& folder, F&& block) {
  // Declared outside the inner block so that it outlives the world. Lines logged while the world
  // is being destroyed, such as a failed last save, can still be added.
  std::string log;
  {
    World world({.dataFolder = folder, .virtualUtc = 1'700'000'000});
    const World::Scope scope(world);
    SetLogSink([&](LogLevel, std::string_view line) { (log += line) += '\n'; });
    block(world);
  }
  return log;
}

TEST(Preferences, KeepValuesAndTypesAfterARestart) {
  const TemporaryFolder folder;
  RunInNewWorld(folder.path, [](World&) {
    Preferences::SetInt("int", -7);
    // A whole number on purpose: it must still be a float after the restart, so that GetInt falls
    // back to its default.
    Preferences::SetFloat("float", 2);
    Preferences::SetText("text", "Größe \"3\"\n");
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
  });
  RunInNewWorld(folder.path, [](World&) {
    EXPECT_EQ(Preferences::GetInt("int"), -7);
    EXPECT_EQ(Preferences::GetFloat("float"), 2);
    EXPECT_EQ(Preferences::GetText("text"), "Größe \"3\"\n");
    EXPECT_EQ(Preferences::GetInt("gone", 5), 5);
    EXPECT_EQ(Preferences::GetInt("float", 5), 5) << "another type reads as the default";
    EXPECT_EQ(Preferences::GetFloat("int", 5), 5);
    EXPECT_EQ(Preferences::GetText("int", "none"), "none");
  });
}

TEST(Preferences, AreSavedOnRequestAndSoonAfterChanges) {
  const TemporaryFolder folder;
  RunInNewWorld(folder.path, [&](World& world) {
    Preferences::SetInt("a", 1);
    Preferences::Save();
    EXPECT_EQ(folder.Read("preferences.json"), R"({"a":1})");
    Preferences::SetInt("a", 2);
    // 60 frames of 0.02 s are 1.2 s. The file is read while the world still exists, so saving at
    // exit can't be what wrote it.
    for (int i = 0; i < 60; ++i) world.RunFrame(0.02f);
    EXPECT_EQ(folder.Read("preferences.json"), R"({"a":2})")
        << "changes should be saved soon, in case the program is killed";
  });
}

TEST(Preferences, AreSavedLaterIfWritingFails) {
  const TemporaryFolder folder;
  // A plain file stands where the data folder should be, so the Save below can't succeed.
  folder.Write("data", "in the way");
  RunInNewWorld(folder.path / "data", [&](World&) {
    Preferences::SetInt("a", 1);
    Preferences::Save();
    // With the obstacle gone, the end of the world gets another chance to write. The value must
    // still be marked as unsaved then, and the folder has to be created.
    std::filesystem::remove(folder.path / "data");
  });
  EXPECT_EQ(folder.Read("data/preferences.json"), R"({"a":1})");
}

TEST(Preferences, RenameADamagedFile) {
  const TemporaryFolder folder;
  // A text that is cut off, valid JSON that isn't an object, and an empty file all count as
  // damaged. Each round leaves a good file behind, which the next round replaces.
  for (const char* damaged : {R"({"a":1,"b)", "[1]", ""}) {
    folder.Write("preferences.json", damaged);
    const std::string log = RunInNewWorld(folder.path, [](World&) {
      EXPECT_EQ(Preferences::GetInt("a", 3), 3);
      Preferences::SetInt("a", 4);
    });
    EXPECT_NE(log.find("damaged"), std::string::npos);
  }
  EXPECT_EQ(folder.Read("preferences.json.damaged-1"), R"({"a":1,"b)");
  EXPECT_EQ(folder.Read("preferences.json.damaged-2"), "[1]")
      << "a damaged file must not replace an earlier one";
  EXPECT_EQ(folder.Read("preferences.json"), R"({"a":4})");
}

/// The game must not replace a file that it isn't allowed to read. Root can read everything, so if the test
/// runs as root, it changes its user.
TEST(Preferences, DoNotOverwriteAnUnreadableFile) {
  const TemporaryFolder folder;
  folder.Write("preferences.json", R"({"a":1})");
  const std::filesystem::path file = folder.path / "preferences.json";
  std::filesystem::permissions(file, std::filesystem::perms::none);
  // Anyone may write in the folder, so the system would permit replacing the file. Its contents
  // survive only if the engine holds back.
  std::filesystem::permissions(folder.path, std::filesystem::perms::all);
  constexpr uid_t kNobody = 65'534;
  const uid_t user = geteuid();
  // For an ordinary user this fails and changes nothing, which is fine because the file's
  // permissions already shut out its owner.
  const bool wasRoot = seteuid(kNobody) == 0;
  RunInNewWorld(folder.path, [&](World&) {
    EXPECT_EQ(DataFiles::UnreadablePath(), file);
    Preferences::SetInt("a", 2);
    Preferences::Save();
  });
  // The original user has to be restored first, since changing the permissions below takes the
  // owner or root.
  if (wasRoot) ASSERT_EQ(seteuid(user), 0);
  std::filesystem::permissions(file, std::filesystem::perms::owner_all);
  EXPECT_EQ(folder.Read("preferences.json"), R"({"a":1})");
}

TEST(Preferences, StayInMemoryWithoutADataFolder) {
  RunInNewWorld({}, [](World&) {
    Preferences::SetInt("a", 1);
    EXPECT_EQ(Preferences::GetInt("a"), 1);
  });
  RunInNewWorld({}, [](World&) { EXPECT_EQ(Preferences::GetInt("a", 5), 5); });
}

TEST(ProtectedStorage, IsSavedAtOnceAndReadableByTheOwnerOnly) {
  const TemporaryFolder folder;
  const std::string log = RunInNewWorld(folder.path, [&](World&) {
    // No Save follows, so the file must exist with its final permissions as soon as Set returns.
    ProtectedStorage::Set("token", "s3cret");
    const auto permissions = std::filesystem::status(folder.path / "protected.json").permissions();
    EXPECT_EQ(permissions, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    EXPECT_EQ(Preferences::GetText("token"), "");
  });
  RunInNewWorld(folder.path, [](World&) { EXPECT_EQ(ProtectedStorage::Get("token"), "s3cret"); });
  EXPECT_EQ(log, "");
}

TEST(DataFiles, CanBeWrittenReadAndRemoved) {
  const TemporaryFolder folder;
  // The same rules hold for a nested folder that doesn't exist yet and for no folder at all.
  for (const std::filesystem::path& path : {folder.path / "made" / "here", std::filesystem::path()}) {
    RunInNewWorld(path, [](World&) {
      EXPECT_EQ(DataFiles::Read("cache"), std::nullopt);
      EXPECT_TRUE(DataFiles::Write("cache", "long before"));
      // The explicit length keeps the leading zero byte, which would otherwise end the text. Being
      // shorter than the first content, it also shows that nothing of the old one remains.
      EXPECT_TRUE(DataFiles::Write("cache", std::string_view("\0now", 4)));
      EXPECT_EQ(DataFiles::Read("cache"), std::string("\0now", 4));
      DataFiles::Remove("cache");
      EXPECT_EQ(DataFiles::Read("cache"), std::nullopt);
    });
  }
}

TEST(DataFiles, RefusePathsAndReservedNames) {
  const TemporaryFolder folder;
  folder.Write("outside", "safe");
  // The data folder lies inside the temporary one, so "../outside" would reach the file written
  // above if names were used as paths.
  RunInNewWorld(folder.path / "data", [](World&) {
    for (const std::string name : {"", ".", "..", "../outside", "/etc/passwd", "a/b", "a\\b", "a\nb",
                                   "preferences.json", "protected.json", "preferences.json.damaged-1"}) {
      EXPECT_FALSE(DataFiles::Write(name, "x")) << name;
      EXPECT_EQ(DataFiles::Read(name), std::nullopt) << name;
      // Remove reports nothing, so its refusal shows only in the outside file still being there at
      // the end.
      DataFiles::Remove(name);
    }
  });
  EXPECT_EQ(folder.Read("outside"), "safe");
}

TEST(DataFiles, LogAFailedWrite) {
  const TemporaryFolder folder;
  folder.Write("file", "");
  const std::string log =
      RunInNewWorld(folder.path / "file", [](World&) { EXPECT_FALSE(DataFiles::Write("cache", "x")); });
  EXPECT_NE(log.find("Can't write"), std::string::npos);
}

// A relative path that climbs out of the folder and an absolute path are refused like a missing
// file.
TEST(Assets, AreNotReadFromOutsideTheirFolder) {
  EXPECT_TRUE(ReadAsset("README.md"));
  EXPECT_FALSE(ReadAsset("missing.json"));
  EXPECT_FALSE(ReadAsset("../CMakeLists.txt"));
  EXPECT_FALSE(ReadAsset("/etc/hostname"));
}

}  // namespace
}  // namespace Engine
