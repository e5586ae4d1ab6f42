#include "services/data_folder.h"

#include <gtest/gtest.h>

#include "fixtures/no_errors.h"
#include "fixtures/temporary_folder.h"
#include "services/services.h"

namespace Viza {
namespace {

TEST(DataFolder, NamesTheProgramThatIsUsingIt) {
  using enum DataUse;
  struct Case {
    DataUse running, started;
    std::string_view message;
  };
  for (const auto& [running, started, message] : {
           Case{Game, Game, "Tower Quorin is already running."},
           Case{Game, Server, "Tower Quorin is running with the data in FOLDER. Close the game first."},
           Case{Game, Maintenance, "Tower Quorin is running with the data in FOLDER. Close the game first."},
           Case{Server, Game,
                "A Tower Quorin server is running with the data in FOLDER.\nStop it first, or start the game "
                "with --services to play on it."},
           Case{Server, Server,
                "A server is already running with the data in FOLDER.\nStop it first, or choose another "
                "folder with --data."},
           Case{Server, Maintenance,
                "A Tower Quorin server is running with the data in FOLDER.\nIf it is just starting or "
                "stopping, try again. If not, stop it first."},
       }) {
    const TemporaryFolder folder;
    const auto open = [&](DataUse use) {
      return Services({.dataFolder = folder.path, .dataUse = use, .logSink = MakeFailOnErrorSink()});
    };
    open(Maintenance);  // earlier maintenance must not affect the message
    const Services first = open(running);
    std::string expected(message);
    if (const std::size_t at = expected.find("FOLDER"); at != std::string::npos)
      expected.replace(at, 6, folder.path.string());
    try {
      open(started);
      ADD_FAILURE() << "the folder must not be opened twice";
    } catch (const std::runtime_error& error) {
      EXPECT_EQ(error.what(), expected);
    }
  }
}

}  // namespace
}  // namespace Viza
