#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "fixtures/no_errors.h"
#include "fixtures/temporary_folder.h"
#include "services/server.h"

namespace Viza {
namespace {

/// Returns the folder of this test program, which also contains the other programs.
std::filesystem::path BuildFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path(); }

/// Runs a program with the arguments in `command`. Returns its output, and 0 if it succeeded.
std::pair<std::string, int> RunProgram(const std::string& command,
                                       const std::filesystem::path& workingFolder = ".",
                                       const std::filesystem::path& programFolder = BuildFolder()) {
  // As variables, because the shell would interpret some characters of the paths
  setenv("WORKING_FOLDER", workingFolder.c_str(), true);
  setenv("PROGRAMS", programFolder.c_str(), true);
  // Without a display, the game doesn't open a window.
  const std::string call =
      "unset DISPLAY WAYLAND_DISPLAY SDL_VIDEODRIVER XDG_DATA_HOME; cd \"$WORKING_FOLDER\" && HOME=$PWD "
      "\"$PROGRAMS\"/" +
      command + " 2>&1";
  FILE* output = popen(call.c_str(), "r");
  std::string said;
  for (int letter = std::fgetc(output); letter != EOF; letter = std::fgetc(output))
    said += static_cast<char>(letter);
  return {said, pclose(output)};
}

TEST(Programs, ReportUnknownOptions) {
  for (const std::string program : {"game", "services", "bot", "simulate", "picture"}) {
    const auto [said, code] = RunProgram(program + " --servces http://localhost");
    EXPECT_NE(said.find("--servces"), std::string::npos) << program << ": " << said;
    EXPECT_NE(code, 0) << program;
    EXPECT_EQ(RunProgram(program + " --help").second, 0) << program;
  }
}

TEST(Programs, RefuseOptionsWithoutEffect) {
  for (const std::string call : {"simulate --duels 1 --person beginner", "simulate --duels 1 --games 3",
                                 "simulate --duels 1 --set none", "simulate --level 7 --trophy 100",
                                 "simulate --show-decks 1 --duels 1", "services --ban NOBODY --port 0"}) {
    const auto [said, code] = RunProgram(call);
    EXPECT_NE(code, 0) << call << ": " << said;
  }
}

TEST(Programs, ReportNumbersThatAreTooLarge) {
  for (const std::string option : {"--duels", "--careers", "--games"}) {
    const std::string said = RunProgram("simulate " + option + " 1000000000").first;
    EXPECT_TRUE(said.starts_with(option)) << said;
  }
}

TEST(Programs, KeepThePlayDataOfEachRun) {
  const TemporaryFolder folder;
  folder.Write("set.json", R"({"data": {"set": {"collectPlayData": true, "players": [{"trophy": [300]}]}}})");
  for (int run = 0; run < 2; ++run) RunProgram("simulate --config set.json --duels 1", folder.path);
  const std::filesystem::recursive_directory_iterator all(folder.path / "play-data");
  EXPECT_EQ(std::count_if(begin(all), end(all), [](const auto& file) { return file.is_regular_file(); }), 2);
}

TEST(Programs, ReportInvalidBans) {
  const TemporaryFolder data;
  Services({.dataFolder = data.path, .logSink = MakeFailOnErrorSink()});  // creates the accounts
  const std::string program = "services --data " + data.path.string() + " ";
  const std::pair<std::string, std::string_view> mistakes[] = {
      {"--ban NOBODY", "there is no player with the id NOBODY"},
      {"--ban NOBODY --until tomorrow", "tomorrow isn't a date"},
      {"--ban NOBODY --until 2020-01-01T00:00:00", "To lift a ban, use --unban NOBODY"},
      {"--unban NOBODY", "there is no player with the id NOBODY"}};
  for (const auto& [options, answer] : mistakes) {
    const auto [said, code] = RunProgram(program + options);
    EXPECT_NE(said.find(answer), std::string::npos) << said;
    EXPECT_NE(code, 0);
  }
}

TEST(Programs, NameTheDataFolderOfABan) {
  const TemporaryFolder data;
  const std::string folder = data.path.string(), program = "services --data " + folder + " ";
  const auto [refusal, code] = RunProgram(program + "--ban SOMEBODY");
  EXPECT_TRUE(refusal.starts_with("There are no accounts in " + folder)) << refusal;
  EXPECT_NE(code, 0);
  EXPECT_FALSE(std::filesystem::exists(data.path / "accounts.db"));
  Services({.dataFolder = data.path, .logSink = MakeFailOnErrorSink()})
      .GetAccountService()
      .EnsureAccountAndResetLogin("SOMEBODY", 1'700'000'000);
  EXPECT_EQ(RunProgram(program + "--ban SOMEBODY").first,
            "Banned SOMEBODY permanently. Data folder: " + folder + "\n");
  EXPECT_EQ(RunProgram(program + "--unban SOMEBODY").first,
            "SOMEBODY is no longer banned. Data folder: " + folder + "\n");
}

/// The folder's path is longer than the address of a socket may be.
TEST(Programs, BanPlayersOfARunningServer) {
  const TemporaryFolder folder;
  const std::filesystem::path data = folder.path / std::string(100, 'x');
  std::atomic<bool> isStopRequested = false;
  std::string log;
  const LogSink activityLogSink = [&](LogLevel, std::string_view line) { log += std::string(line) + "\n"; };
  Server server(
      {.services = {.dataFolder = data, .logSink = MakeFailOnErrorSink(), .activityLogSink = activityLogSink},
       .port = 0});
  AccountService& accounts = server.GetEmbeddedServices().GetServices().GetAccountService();
  const std::string login = accounts.EnsureAccountAndResetLogin("SOMEBODY", 1'700'000'000);
  std::thread serverThread([&] { server.Run(isStopRequested); });
  const std::string program = "services --data " + data.string() + " ";
  RunProgram(program + "--ban SOMEBODY --until 2099-12-31T00:00:00");
  RunProgram(program + "--unban SOMEBODY");
  EXPECT_TRUE(RunProgram(program + "--ban SOMEBODY --reason 'Ünfair \"play\"'").first.starts_with("Banned"));
  const auto [refusal, code] = RunProgram(program + "--ban NOBODY");
  EXPECT_TRUE(refusal.starts_with("--ban: there is no player with the id NOBODY")) << refusal;
  EXPECT_NE(code, 0);
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(data / "ban-socket").permissions(),
            perms::owner_read | perms::owner_write)
      << "others must not be able to ban players";
  isStopRequested = true;
  serverThread.join();
  EXPECT_EQ(log,
            "A new player (player id SOMEBODY) was banned until 2099-12-31T00:00:00 (UTC): Unfair play\n"
            "A new player (player id SOMEBODY) is no longer banned\n"
            "A new player (player id SOMEBODY) was banned permanently: Ünfair \"play\"\n");
  const AccountReply reply =
      accounts.Handle("LoginWithAndroidDeviceID",
                      {.body = WriteJson(LoginWithAndroidDeviceID{.AndroidDeviceId = login})}, 1'700'000'000);
  EXPECT_EQ(reply.errorCode, static_cast<int>(AccountErrorCode::AccountBanned));
  EXPECT_TRUE(reply.errorDetails.Find("Ünfair \"play\""));
}

/// An empty path, such as from an unset variable, must not keep the accounts in memory only.
TEST(Programs, UseTheDefaultFolderInsteadOfAnEmptyPath) {
  const TemporaryFolder folder;
  Services({.dataFolder = folder.path / "data", .logSink = MakeFailOnErrorSink()});  // creates the accounts
  const std::string said = RunProgram("services --data '' --ban NOBODY", folder.path).first;
  EXPECT_EQ(said, "--ban: there is no player with the id NOBODY in data\n");
}

TEST(Programs, ReportInThePlayersLanguageThatTheGameIsRunning) {
  const TemporaryFolder home;
  const Services running({.dataFolder = home.path / ".local/share/tower-quorin/services"});
  const auto [said, code] = RunProgram("game --language de", home.path);
  EXPECT_EQ(said, "Tower Quorin läuft schon.\n");
  EXPECT_EQ(WEXITSTATUS(code), 3) << "`make play` would print an error";
}

TEST(Programs, FindTheirFilesAfterInstallation) {
  const TemporaryFolder prefix;
  std::filesystem::create_directories(prefix.path / "bin");
  std::filesystem::copy(BuildFolder() / "game", prefix.path / "bin/tower-quorin-server");
  setenv("LD_LIBRARY_PATH", BuildFolder().c_str(), true);
  const auto [said, code] = RunProgram("tower-quorin-server --help", ".", prefix.path / "bin");
  unsetenv("LD_LIBRARY_PATH");
  EXPECT_EQ(code, 0) << said;
  EXPECT_NE(said.find((prefix.path / "share/tower-quorin/content").string()), std::string::npos) << said;
  EXPECT_NE(said.find("/.local/share/tower-quorin/server)"), std::string::npos)
      << "accounts must not depend on the working folder: " << said;
}

}  // namespace
}  // namespace Viza
