#include "services/rooms/matchmaker.h"

#include <gtest/gtest.h>

#include "rules/constants/bots.h"

namespace Viza {
namespace {

/// What players' requests don't reach: the bots' side of it, and how long each waits.
class MatchmakerTest : public testing::Test {
 protected:
  MatchPlace Find(const std::string& user, int trophy = 0) {
    return matchmaker.Find({.user = user, .version = "1", .trophy = trophy, .regions = {"kr"}}, now);
  }
  std::size_t CallBots() { return matchmaker.CallBots(now, 6).size(); }

  std::int64_t now = 1'700'000'000;
  Chance chance{1};
  Matchmaker matchmaker{chance};
};

TEST_F(MatchmakerTest, ABotThatDoesNotComeIsReplaced) {
  Find("a");
  EXPECT_EQ(CallBots(), 0u);
  now += 6;
  ASSERT_EQ(CallBots(), 1u);
  now += 6;
  matchmaker.Check("a", now);
  EXPECT_EQ(CallBots(), 0u) << "it is on its way";
  now += 6;
  matchmaker.Check("a", now);
  EXPECT_EQ(CallBots(), 1u);
}

TEST_F(MatchmakerTest, AGuestWhoDoesNotComeIsReplaced) {
  const std::string room = Find("a").room;
  ASSERT_EQ(Find("b").room, room);
  now += 6;
  matchmaker.Check("a", now);
  EXPECT_TRUE(Find("c").isMaster) << "the first is on his way";
  now += 6;
  EXPECT_EQ(matchmaker.Check("a", now).room, room);
  EXPECT_FALSE(matchmaker.HasPlace("b", room));
  EXPECT_EQ(matchmaker.Check("c", now).room, room) << "he is sent there";
  now += 12;
  EXPECT_EQ(matchmaker.Check("a", now).room, room);
  EXPECT_EQ(CallBots(), 1u) << "and if he doesn't come either, a bot does";
}

TEST_F(MatchmakerTest, ABotDoesNotWaitForOthers) {
  const std::string room = Find("a").room, bot(Constants::botUserIds[0]);
  now += 6;
  ASSERT_EQ(CallBots(), 1u);
  EXPECT_EQ(Find(bot).room, room);
  EXPECT_EQ(matchmaker.Check(bot, now).room, "") << "whom it came for has gone";
  EXPECT_TRUE(Find("b").isMaster);
}

TEST_F(MatchmakerTest, WhoIsLeftAloneIsFoundByHisOwnTrophies) {
  const std::string room = Find("a", 0).room;
  ASSERT_EQ(Find("b", 150).room, room);
  ASSERT_TRUE(matchmaker.Check("b", now).isMaster);
  EXPECT_EQ(Find("c", 330).room, room);
}

}  // namespace
}  // namespace Viza
