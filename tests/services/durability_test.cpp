#include <gtest/gtest.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>

#include "fixtures/no_errors.h"
#include "fixtures/temporary_folder.h"
#include "online/rooms/match_requests.h"
#include "services/services.h"

static std::atomic<int> s_flushCount = 0;

/// Replaces the C library's function, with which SQLite waits until the disk has stored its changes.
extern "C" int fdatasync(int file) {
  ++s_flushCount;
  return static_cast<int>(syscall(SYS_fdatasync, file));
}

namespace Viza {
namespace {

/// What players were told must survive a power cut. Other changes must not wait for the disk, because the
/// thread that makes them also serves the duels.
TEST(Services, FlushOnlyRepliesBattleResultsAndBans) {
  const TemporaryFolder folder;
  Services services(
      {.dataFolder = folder.path, .durability = Durability::LosesNothing, .logSink = MakeFailOnErrorSink()});
  constexpr std::int64_t kNow = 1'700'000'000;
  const auto host = services.MakeRoomServiceHost([] { return kNow; });
  const auto needsFlush = [](const auto& change) {
    const int before = s_flushCount;
    change();
    return s_flushCount != before;
  };

  const ChatHost chat = host->MakeChatHost();
  chat.saveText("Owls", "hello");  // SQLite flushes the beginning of its log in any case
  EXPECT_TRUE(needsFlush([&] {
    services.Handle({"/account/LoginWithCustomID", "", R"({"CustomId":"a","CreateAccount":true})"}, kNow);
  }));
  EXPECT_TRUE(needsFlush([&] {
    RoomResult result{.room = "kr-1-GB-7", .game = RoomName::Parse("kr-1-GB-7")};
    result.loser.isActive = false;  // the winner is still told the result
    host->SaveResult(result);
  }));
  AccountService& accounts = services.GetAccountService();
  accounts.EnsureAccountAndResetLogin("SOMEBODY", kNow);
  EXPECT_TRUE(needsFlush([&] { accounts.Ban("SOMEBODY", "spam", kPermanentBan); }));
  EXPECT_FALSE(needsFlush([&] { chat.saveText("Owls", "how are you"); }));
  EXPECT_FALSE(needsFlush([&] {
    RoomResult abandoned{.room = "kr-1-GC-8", .game = RoomName::Parse("kr-1-GC-8")};
    abandoned.winner.isActive = abandoned.loser.isActive = false;
    host->SaveResult(abandoned);
  }));
  const CreatePasswordRoomInfo::RequestParam request{"a", "Battle", "1", "kr"};
  const auto reply = ReadJson<CreatePasswordRoomInfo>(
      services.GetRoomApi().Handle("/createpasswordroom", "a", "", WriteJson(request), kNow));
  ASSERT_TRUE(reply && reply->success);
  const std::string room = "kr-1-GBWF-" + reply->data.password;
  EXPECT_FALSE(needsFlush([&] {
    host->OnRoomCreated(room);
    host->OnRoomClosed(room, {"a"});
  }));
}

}  // namespace
}  // namespace Viza
