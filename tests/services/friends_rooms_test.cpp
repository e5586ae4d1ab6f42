#include "services/rooms/friends_rooms.h"

#include <gtest/gtest.h>

#include <optional>

#include "engine/device/encoding.h"
#include "engine/json.h"
#include "fixtures/no_errors.h"
#include "fixtures/temporary_folder.h"
#include "online/rooms/match_requests.h"
#include "services/database.h"
#include "services/rooms/room_service.h"
#include "services/services.h"

namespace Viza {
namespace {

class FriendsRoomsTest : public testing::Test {
 protected:
  std::string CreateCode() { return rooms.CreateCode("a", {GameMode::Coop, "1", "kr"}, now); }

  static std::string MakeRoomName(const std::string& code) { return "kr-1-GCWF-" + code; }

  std::int64_t now = 1'700'000'000;
  Database database{{}, Durability::LosesNothing};
  RandomSource random{1};
  FriendsRooms rooms{database, random};
};

TEST_F(FriendsRoomsTest, GivesUpWhenItFindsNoFreeCode) {
  std::string code = CreateCode();
  for (int count = 1; !code.empty(); ++count) {
    ASSERT_LT(count, 100);
    random = RandomSource(1);  // repeats the random numbers, so CreateCode() first draws codes that are taken
    code = CreateCode();
  }
  EXPECT_FALSE(CreateCode().empty()) << "the next attempt should find a free code";
}

TEST_F(FriendsRoomsTest, CodesAreFreeAgainAfterAnHour) {
  const std::string code = CreateCode();
  now += 3'000;
  rooms.OnRoomCreated(MakeRoomName(code), now);
  rooms.OnRoomClosed(MakeRoomName(code), now);
  now += 3'000;
  CreateCode();
  EXPECT_TRUE(rooms.Find(code, now)) << "the host may still return";
  now += 3'000;
  EXPECT_FALSE(rooms.Find(code, now));
  random = RandomSource(1);
  EXPECT_EQ(CreateCode(), code);
}

TEST_F(FriendsRoomsTest, ACodeStaysValidWhileItsHostWaits) {
  const std::string code = CreateCode(), room = MakeRoomName(code);
  rooms.OnRoomCreated(room, now);
  now += 5'000;
  CreateCode();  // also deletes expired codes
  EXPECT_TRUE(rooms.Find(code, now));
  EXPECT_TRUE(rooms.CanEnter("a", room, now));
  rooms.OnRoomClosed(room, now);  // the host's connection was lost for minutes
  now += 3'000;
  CreateCode();
  EXPECT_TRUE(rooms.CanEnter("a", room, now)) << "the host should be able to open the room again";
  now += 3'000;
  EXPECT_FALSE(rooms.Find(code, now)) << "the host hasn't returned";
}

TEST_F(FriendsRoomsTest, ACodeStaysValidAfterARestart) {
  const std::string code = CreateCode(), room = MakeRoomName(code);
  rooms.OnRoomCreated(room, now);
  for (int start = 0; start < 2; ++start) {
    FriendsRooms next(database, random);
    ASSERT_TRUE(next.Find(code, now));
    EXPECT_EQ(next.Find(code, now)->owner, "a");
    EXPECT_FALSE(next.CanEnter("a", room, now))
        << "the address that pays for the room's memory isn't known yet";
    next.AllowEntry("a", code, "1.2.3.4");
    EXPECT_TRUE(next.CanEnter("a", room, now));
    EXPECT_FALSE(next.CanEnter("b", room, now)) << "b hasn't entered the code yet";
    EXPECT_EQ(next.GetMemoryBudgetAddress(room), "1.2.3.4");
  }
}

TEST_F(FriendsRoomsTest, UnusedCodesExpireAnHourAfterARestart) {
  const std::string early = CreateCode(), opened = CreateCode(), unused = CreateCode();
  for (const std::string& code : {early, opened, unused}) rooms.OnRoomCreated(MakeRoomName(code), now);
  {
    FriendsRooms next(database, random);
    next.OnRoomCreated(MakeRoomName(early), now);
    next.DeleteExpiredCodes(now);
    next.OnRoomCreated(MakeRoomName(opened), now);
    now += 3'000;
    next.DeleteExpiredCodes(now);
    EXPECT_TRUE(next.Find(unused, now)) << "the host may still return";
    now += 1'000;
    EXPECT_FALSE(next.Find(unused, now));
    next.DeleteExpiredCodes(now);
    EXPECT_TRUE(next.Find(opened, now));
    EXPECT_TRUE(next.Find(early, now)) << "the room was opened again, so its code should stay valid";
  }
  const FriendsRooms next(database, random);
  EXPECT_TRUE(next.Find(opened, now));
  EXPECT_FALSE(next.Find(unused, now)) << "another restart must not make the code valid again";
}

TEST(Services, RestoreFriendsRoomsAfterARestart) {
  const TemporaryFolder folder;
  std::int64_t now = 1;
  std::optional<Services> services;
  const auto start = [&] {
    services.reset();
    services.emplace(ServicesSettings{.dataFolder = folder.path, .logSink = MakeFailOnErrorSink()});
  };
  const auto sendRequest = [&]<class Request>(const char* path, const Request& request) {
    return services->GetRoomApi().Handle(path, request.uid, "", PercentEncode(WriteJson(request)), now);
  };
  const auto openRoom = [&] {
    const CreatePasswordRoomInfo::RequestParam request{"a", "Battle", "1", "kr"};
    const std::string code =
        ReadJson<CreatePasswordRoomInfo>(sendRequest("/createpasswordroom", request)).value().data.password;
    services->MakeRoomServiceHost([] { return 1; })->OnRoomCreated("kr-1-GBWF-" + code);
    return code;
  };
  const auto isCodeValid = [&](const std::string& code) {
    const CheckPasswordRoomInfo::RequestParam request{"b", code, "Battle", "1"};
    return ReadJson<CheckPasswordRoomInfo>(sendRequest("/checkpasswordroom", request)).value().data.check;
  };
  start();
  const std::string openCode = openRoom(), closedCode = openRoom();
  services->MakeRoomServiceHost([] { return 1; })->OnRoomClosed("kr-1-GBWF-" + closedCode, {});
  start();
  EXPECT_TRUE(isCodeValid(openCode));
  EXPECT_FALSE(isCodeValid(closedCode));
  services->RunMaintenance(now);
  now += 4'000;
  EXPECT_FALSE(isCodeValid(openCode)) << "the host hasn't returned";
}

}  // namespace
}  // namespace Viza
