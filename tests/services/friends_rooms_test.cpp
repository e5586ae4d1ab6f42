#include "services/rooms/friends_rooms.h"

#include <gtest/gtest.h>

#include "services/database.h"

namespace Viza {
namespace {

class FriendsRoomsTest : public testing::Test {
 protected:
  std::string Open() { return rooms.Open("a", {GameMode::Coop, "1", "kr"}, now); }

  static std::string NameOf(const std::string& code) { return "kr-1-GCWF-" + code; }

  std::int64_t now = 1'700'000'000;
  Database database{{}, Durability::LosesNothing};
  Chance chance{1};
  FriendsRooms rooms{database, chance};
};

TEST_F(FriendsRoomsTest, NobodyWaitsForAFreeCode) {
  std::string code = Open();
  for (int count = 1; !code.empty(); ++count) {
    ASSERT_LT(count, 100);
    chance = Chance(1);  // draws all the taken ones again
    code = Open();
  }
  EXPECT_FALSE(Open().empty()) << "the next try may find one";
}

TEST_F(FriendsRoomsTest, CodesAreFreeAgainAfterAnHour) {
  const std::string code = Open();
  now += 3'000;
  rooms.Make(NameOf(code), now);
  rooms.Close(NameOf(code), now);
  now += 3'000;
  Open();
  EXPECT_TRUE(rooms.Find(code, now)) << "its host may come back";
  now += 3'000;
  EXPECT_FALSE(rooms.Find(code, now));
  chance = Chance(1);
  EXPECT_EQ(Open(), code);
}

TEST_F(FriendsRoomsTest, ACodeIsGoodAsLongAsItsHostWaits) {
  const std::string code = Open(), room = NameOf(code);
  rooms.Make(room, now);
  now += 5'000;
  Open();  // forgets the old ones
  EXPECT_TRUE(rooms.Find(code, now));
  EXPECT_TRUE(rooms.MayEnter("a", room, now));
  rooms.Close(room, now);  // his line was dead for minutes
  now += 3'000;
  Open();
  EXPECT_TRUE(rooms.MayEnter("a", room, now)) << "he opens it again";
  now += 3'000;
  EXPECT_FALSE(rooms.Find(code, now)) << "he hasn't come";
}

TEST_F(FriendsRoomsTest, ACodeOutlivesTheServices) {
  const std::string code = Open(), room = NameOf(code);
  rooms.Make(room, now);
  for (int start = 0; start < 2; ++start) {
    FriendsRooms next(database, chance);
    ASSERT_TRUE(next.Find(code, now));
    EXPECT_EQ(next.Find(code, now)->owner, "a");
    EXPECT_FALSE(next.MayEnter("a", room, now)) << "nobody would answer for the room's memory";
    next.Invite("a", code, "1.2.3.4");
    EXPECT_TRUE(next.MayEnter("a", room, now));
    EXPECT_FALSE(next.MayEnter("b", room, now)) << "he hasn't said it yet";
    EXPECT_EQ(next.AddressOf(room), "1.2.3.4");
  }
}

TEST_F(FriendsRoomsTest, ACodeEndsWithTheServicesWhenItsHostHasGivenItUp) {
  const std::string code = Open();
  rooms.Make(NameOf(code), now);
  rooms.GiveUp(NameOf(code));
  EXPECT_FALSE(FriendsRooms(database, chance).Find(code, now));
}

TEST_F(FriendsRoomsTest, ACodeIsForgottenAnHourAfterAStartUnlessItsHostComesBack) {
  const std::string awaited = Open(), left = Open();
  for (const std::string& code : {awaited, left}) rooms.Make(NameOf(code), now);
  now = 5;  // the next start's clock begins anew
  FriendsRooms next(database, chance);
  next.Open("b", {}, now);
  next.Make(NameOf(awaited), now);
  now += 4'000;
  EXPECT_TRUE(next.Find(awaited, now));
  EXPECT_FALSE(next.Find(left, now));
}

}  // namespace
}  // namespace Viza
