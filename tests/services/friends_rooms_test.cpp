#include "services/rooms/friends_rooms.h"

#include <gtest/gtest.h>

#include <optional>

#include "engine/device/encoding.h"
#include "engine/json.h"
#include "fixtures/no_errors.h"
#include "fixtures/temporary_folder.h"
#include "online/rooms/room_name_records.h"
#include "services/database.h"
#include "services/rooms/room_service.h"
#include "services/services.h"

namespace Viza {
namespace {

class FriendsRoomsTest : public testing::Test {
 protected:
  std::string Open() { return rooms.CreateCode("a", {GameMode::Coop, "1", "kr"}, now); }

  static std::string NameOf(const std::string& code) { return "kr-1-GCWF-" + code; }

  std::int64_t now = 1'700'000'000;
  Database database{{}, Durability::LosesNothing};
  RandomSource chance{1};
  FriendsRooms rooms{database, chance};
};

TEST_F(FriendsRoomsTest, GivesUpWhenItFindsNoFreeCode) {
  std::string code = Open();
  for (int count = 1; !code.empty(); ++count) {
    ASSERT_LT(count, 100);
    chance = RandomSource(1);  // repeats the random numbers, so Open() first draws codes that are taken
    code = Open();
  }
  EXPECT_FALSE(Open().empty()) << "the next attempt should find a free code";
}

TEST_F(FriendsRoomsTest, CodesAreFreeAgainAfterAnHour) {
  const std::string code = Open();
  now += 3'000;
  rooms.OnRoomCreated(NameOf(code), now);
  rooms.Close(NameOf(code), now);
  now += 3'000;
  Open();
  EXPECT_TRUE(rooms.Find(code, now)) << "the host may still return";
  now += 3'000;
  EXPECT_FALSE(rooms.Find(code, now));
  chance = RandomSource(1);
  EXPECT_EQ(Open(), code);
}

TEST_F(FriendsRoomsTest, ACodeIsGoodAsLongAsItsHostWaits) {
  const std::string code = Open(), room = NameOf(code);
  rooms.OnRoomCreated(room, now);
  now += 5'000;
  Open();  // also deletes expired codes
  EXPECT_TRUE(rooms.Find(code, now));
  EXPECT_TRUE(rooms.MayEnter("a", room, now));
  rooms.Close(room, now);  // the host's connection was lost for minutes
  now += 3'000;
  Open();
  EXPECT_TRUE(rooms.MayEnter("a", room, now)) << "the host should be able to open the room again";
  now += 3'000;
  EXPECT_FALSE(rooms.Find(code, now)) << "the host hasn't returned";
}

TEST_F(FriendsRoomsTest, ACodeStaysValidAfterARestart) {
  const std::string code = Open(), room = NameOf(code);
  rooms.OnRoomCreated(room, now);
  for (int start = 0; start < 2; ++start) {
    FriendsRooms next(database, chance);
    ASSERT_TRUE(next.Find(code, now));
    EXPECT_EQ(next.Find(code, now)->owner, "a");
    EXPECT_FALSE(next.MayEnter("a", room, now))
        << "the address that pays for the room's memory isn't known yet";
    next.Invite("a", code, "1.2.3.4");
    EXPECT_TRUE(next.MayEnter("a", room, now));
    EXPECT_FALSE(next.MayEnter("b", room, now)) << "b hasn't entered the code yet";
    EXPECT_EQ(next.AddressOf(room), "1.2.3.4");
  }
}

TEST_F(FriendsRoomsTest, UnusedCodesExpireAnHourAfterARestart) {
  const std::string early = Open(), opened = Open(), left = Open();
  for (const std::string& code : {early, opened, left}) rooms.OnRoomCreated(NameOf(code), now);
  {
    FriendsRooms next(database, chance);
    next.OnRoomCreated(NameOf(early), now);
    next.DeleteExpiredCodes(now);
    next.OnRoomCreated(NameOf(opened), now);
    now += 3'000;
    next.DeleteExpiredCodes(now);
    EXPECT_TRUE(next.Find(left, now)) << "the host may still return";
    now += 1'000;
    EXPECT_FALSE(next.Find(left, now));
    next.DeleteExpiredCodes(now);
    EXPECT_TRUE(next.Find(opened, now));
    EXPECT_TRUE(next.Find(early, now)) << "the room was opened again, so its code should stay valid";
  }
  const FriendsRooms next(database, chance);
  EXPECT_TRUE(next.Find(opened, now));
  EXPECT_FALSE(next.Find(left, now)) << "another restart must not make the code valid again";
}

TEST(Services, RestoreFriendsRoomsAfterARestart) {
  const TemporaryFolder folder;
  std::int64_t now = 1;
  std::optional<Services> services;
  const auto start = [&] {
    services.reset();
    services.emplace(ServicesSettings{.dataFolder = folder.path, .log = NoErrors()});
  };
  const auto ask = [&]<class Request>(const char* path, const Request& request) {
    return services->GetRoomApi().Answer(path, request.uid, "", PercentEncode(WriteJson(request)), now);
  };
  const auto open = [&] {
    const CreatePasswordRoomInfo::RequestParam wanted{"a", "Battle", "1", "kr"};
    const std::string code =
        ReadJson<CreatePasswordRoomInfo>(ask("/createpasswordroom", wanted)).value().data.password;
    services->HostRooms([] { return 1; }).roomIsMade("kr-1-GBWF-" + code);
    return code;
  };
  const auto isGood = [&](const std::string& code) {
    const CheckPasswordRoomInfo::RequestParam said{"b", code, "Battle", "1"};
    return ReadJson<CheckPasswordRoomInfo>(ask("/checkpasswordroom", said)).value().data.check;
  };
  start();
  const std::string awaited = open(), left = open();
  services->HostRooms([] { return 1; }).roomIsGone({"kr-1-GBWF-" + left, {}});
  start();
  EXPECT_TRUE(isGood(awaited));
  EXPECT_FALSE(isGood(left));
  services->RunMaintenance(now);
  now += 4'000;
  EXPECT_FALSE(isGood(awaited)) << "the host hasn't returned";
}

}  // namespace
}  // namespace Viza
