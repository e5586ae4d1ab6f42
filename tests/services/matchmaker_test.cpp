#include "services/rooms/matchmaker.h"

#include <gtest/gtest.h>

#include <limits>

#include "rules/constants/bots.h"

namespace Viza {
namespace {

/// Tests Matchmaker directly. room_api_test.cpp tests it through requests to the server.
class MatchmakerTest : public testing::Test {
 protected:
  MatchAssignment AssignRoom(const std::string& user, int trophy = 0, const std::string& address = "") {
    return matchmaker.AssignRoom(
        {.user = user, .game = {.version = "1"}, .trophy = trophy, .regions = {"kr"}, .address = address},
        now);
  }
  bool TryEnter(const std::string& user, const std::string& room) {
    const bool canEnter = matchmaker.CanEnter(user, room, true) || matchmaker.CanEnter(user, room, false);
    if (canEnter) matchmaker.OnEntered(user, room);
    return canEnter;
  }
  /// Returns the player's room. Unless another player is waiting, the player creates it.
  std::string SearchAndEnter(const std::string& user, int trophy = 0, const std::string& address = "") {
    const std::string room = AssignRoom(user, trophy, address).room;
    TryEnter(user, room);
    return room;
  }
  /// Uses up the player's budget.
  int CountMissedMatches(const std::string& user) {
    constexpr int kMaxMissedMatches = 10;
    int left = 0;
    while (usageLimits.missedMatches.TryUse({"", user}, now)) ++left;
    return kMaxMissedMatches - left;
  }
  std::size_t AssignAndCountBots() { return matchmaker.AssignBots(now, 6).size(); }
  /// Begins so many battles that the matchmaker first looks for opponents with similar trophies.
  void AddManyBattles() {
    for (int i = 0; i < 60; ++i) {
      const std::string number = std::to_string(i), room = AssignRoom("first " + number).room;
      ASSERT_EQ(AssignRoom("second " + number).room, room);
      TryEnter("second " + number, room);
      matchmaker.OnBattleStarted(room);
    }
  }

  std::int64_t now = 1'700'000'000;
  RandomSource random{1};
  UsageLimits usageLimits;
  Matchmaker matchmaker{random, usageLimits};
};

/// With few players, even those with very different trophies must meet, at any time before a bot is due.
TEST_F(MatchmakerTest, FewPlayersMeetDespiteTheirTrophies) {
  for (int delay = 0; delay < 6; ++delay, now += 100) {
    SCOPED_TRACE(delay);
    const std::string room = SearchAndEnter("expert", 3'000);
    now += delay;
    EXPECT_EQ(AssignAndCountBots(), 0u);
    EXPECT_EQ(AssignRoom("beginner", 28).room, room);
    EXPECT_NE(SearchAndEnter("third", 50), room);
    now += 6;
    EXPECT_EQ(AssignAndCountBots(), 1u) << "only the third player needs a bot";
  }
}

TEST_F(MatchmakerTest, ManyPlayersMeetSimilarOnesFirst) {
  AddManyBattles();
  const std::string room = SearchAndEnter("expert", 3'000);
  const std::string other = AssignRoom("beginner", 28).room;
  EXPECT_NE(other, room);
  EXPECT_EQ(AssignRoom("another beginner", 100).room, other);
  EXPECT_TRUE(AssignRoom("late beginner", 100).isMaster);
  now += 4;
  EXPECT_EQ(matchmaker.UpdateWaitingPlayer("late beginner", now).room, room) << "a bot would come soon";
  EXPECT_FALSE(AssignRoom("late beginner", 100).isMaster);
  now += 2;
  EXPECT_EQ(AssignAndCountBots(), 0u);
}

TEST_F(MatchmakerTest, ExtremeTrophiesDoNotOverflow) {
  AddManyBattles();
  AssignRoom("a", 100);
  EXPECT_TRUE(AssignRoom("b", std::numeric_limits<int>::min()).isMaster);
}

TEST_F(MatchmakerTest, ABotThatDoesNotComeIsReplaced) {
  SearchAndEnter("a");
  EXPECT_EQ(AssignAndCountBots(), 0u);
  now += 6;
  ASSERT_EQ(AssignAndCountBots(), 1u);
  now += 6;
  matchmaker.UpdateWaitingPlayer("a", now);
  EXPECT_EQ(AssignAndCountBots(), 0u) << "the first bot may still come";
  now += 6;
  matchmaker.UpdateWaitingPlayer("a", now);
  EXPECT_EQ(AssignAndCountBots(), 1u);
}

TEST_F(MatchmakerTest, AGuestThatDoesNotComeIsReplaced) {
  const std::string room = SearchAndEnter("a");
  ASSERT_EQ(AssignRoom("b").room, room);
  now += 6;
  matchmaker.UpdateWaitingPlayer("a", now);
  EXPECT_NE(SearchAndEnter("c"), room) << "b may still come";
  now += 6;
  EXPECT_EQ(matchmaker.UpdateWaitingPlayer("a", now).room, room);
  EXPECT_FALSE(TryEnter("b", room));
  EXPECT_EQ(matchmaker.UpdateWaitingPlayer("c", now).room, room) << "c should be sent to a's room";
  for (int i = 0; i < 2; ++i) EXPECT_EQ(matchmaker.UpdateWaitingPlayer("a", now += 6).room, room);
  EXPECT_EQ(AssignAndCountBots(), 1u) << "c didn't come either, so a bot should be called";
}

/// Players who look for an opponent but never enter the room must not delay the bot for a waiting player.
TEST_F(MatchmakerTest, AbsentPlayersDoNotDelayOthers) {
  const std::string room = SearchAndEnter("a");
  std::size_t bots = 0;
  for (int second = 0; bots == 0 && second < 60; ++second, ++now) {
    for (int i = 0; i < 20; ++i) AssignRoom("vandal " + std::to_string(second));
    if (second % 4 == 0) EXPECT_EQ(matchmaker.UpdateWaitingPlayer("a", now).room, room);
    for (const BotRequest& call : matchmaker.AssignBots(now, 6)) bots += call.room == room;
  }
  EXPECT_EQ(bots, 1u);
  EXPECT_LE(now, 1'700'000'000 + 10) << "the player should hardly wait longer than without the others";
}

/// A player who repeatedly enters a room but never gets ready must no longer be matched with other players.
/// The opponent who has waited must not be restricted.
TEST_F(MatchmakerTest, StopsMatchingPlayersThatNeverGetReady) {
  int matches = 0;
  for (int turn = 0; turn < 10; ++turn, now += 20) {
    const std::string room = SearchAndEnter("a");
    if (SearchAndEnter("vandal") != room) continue;
    ++matches;
    now += 15;
    matchmaker.OnBattleDelayed("vandal", room, now);
  }
  EXPECT_GE(matches, 3);
  EXPECT_LE(matches, 6);
  now += 1;
  const std::string room = AssignRoom("a").room;
  EXPECT_EQ(AssignRoom("b").room, room) << "this player has done nothing wrong";
}

/// A player whose opponents keep leaving must still get a bot soon.
TEST_F(MatchmakerTest, CallsABotForARepeatedlyAbandonedPlayer) {
  std::size_t bots = 0;
  int matches = 0;
  for (int second = 0; bots == 0 && second < 60; second += 2, now += 2) {
    const std::string room = SearchAndEnter("vandal");
    const bool isMatched = SearchAndEnter("a") == room;
    matches += isMatched;
    if (isMatched) matchmaker.OnLeft("vandal", room, now);
    for (const BotRequest& call : matchmaker.AssignBots(now, 6)) bots += call.room != room;
  }
  EXPECT_GT(matches, 0);
  EXPECT_EQ(bots, 1u);
  EXPECT_LE(now, 1'700'000'000 + 10);
}

TEST_F(MatchmakerTest, PlayingTimeDoesNotCountAsWaiting) {
  const std::string room = SearchAndEnter("a");
  SearchAndEnter("b");
  matchmaker.OnBattleStarted(room);
  now += 40;
  SearchAndEnter("a");
  EXPECT_EQ(AssignAndCountBots(), 0u);
  EXPECT_FALSE(usageLimits.missedMatches.IsUsedUp({"", "a"}, now));
}

/// Players who often miss matches must only meet bots, even if they use a new account each time. So missed
/// matches are also counted by network address.
TEST_F(MatchmakerTest, PlayersThatMissMatchesMeetBots) {
  const auto missMatch = [&](int i) {
    const std::string room = SearchAndEnter("waiting");
    const bool isMatched = AssignRoom("vandal " + std::to_string(i), 0, "10.0.0.1").room == room;
    now += 12;
    matchmaker.UpdateWaitingPlayer("waiting", now);
    matchmaker.Cancel("waiting", "", now);
    return isMatched;
  };
  int missed = 0;
  while (missed < 1'000 && missMatch(missed)) ++missed;
  EXPECT_GE(missed, 100) << "a school with one address may miss some matches";
  EXPECT_LT(missed, 1'000);
  usageLimits.missedMatches.Use({"10.0.0.1", ""}, now);
  const std::string room = SearchAndEnter("vandal", 0, "10.0.0.1");
  EXPECT_NE(SearchAndEnter("b"), room) << "other players must not be sent to this one";
  now += 6;
  EXPECT_EQ(AssignAndCountBots(), 2u);
}

/// After many missed matches, a player only meets bots. This restriction must end, because a server may have
/// no bots.
TEST_F(MatchmakerTest, ForgivesMissedMatchesAfterSomeMinutes) {
  for (int i = 0; i < 100; ++i) usageLimits.missedMatches.Use({"10.0.0.1", ""}, now);
  SearchAndEnter("a", 0, "10.0.0.1");
  EXPECT_TRUE(AssignRoom("b").isMaster);
  matchmaker.Cancel("b", "", now);
  for (int i = 0; i < 100; ++i) matchmaker.UpdateWaitingPlayer("a", now += 5);
  EXPECT_FALSE(AssignRoom("b").isMaster);
}

TEST_F(MatchmakerTest, LimitsTheBotsPerAddress) {
  for (int i = 0; i < 200; ++i) {
    RoomName game{.version = "1"};
    game.dungeon.level = i;  // so that the players don't meet each other
    const std::string user = std::to_string(i), address = i % 2 == 0 ? "10.0.0.1" : "";
    TryEnter(
        user,
        matchmaker.AssignRoom({.user = user, .game = game, .regions = {"kr"}, .address = address}, now).room);
  }
  now += 6;
  Quota::Reservation others = usageLimits.bots.MakeEmptyReservation("10.0.0.2");
  ASSERT_TRUE(
      others.TryReserve(500));  // the limits of an address only apply when half of the bots are playing
  auto bots = matchmaker.AssignBots(now, 6);
  EXPECT_EQ(bots.size(), 120u) << "players in the server's own process should not be limited";
  EXPECT_EQ(AssignAndCountBots(), 0u);
  bots.clear();  // their games are over
  EXPECT_EQ(AssignAndCountBots(), 20u);
}

/// Bots share their accounts, so one account can be in several rooms. A bot may only enter the rooms to which
/// it was called, and must not keep others out when it leaves one of them.
TEST_F(MatchmakerTest, BotsEnterNamedRooms) {
  const std::string bot(Constants::botUserIds[0]);
  const std::size_t count = Constants::botUserIds.size() + 1;
  std::vector<std::string> rooms;
  for (std::size_t i = 0; i < count; ++i) {
    RoomName game{.version = "1"};
    game.dungeon.level = static_cast<int>(i);  // so that the players don't meet each other
    rooms.push_back(
        matchmaker.AssignRoom({.user = std::to_string(i), .game = game, .regions = {"kr"}}, now).room);
    TryEnter(std::to_string(i), rooms.back());
  }
  now += 6;
  ASSERT_EQ(AssignAndCountBots(), count);
  EXPECT_EQ(AssignRoom(bot).room, "");
  EXPECT_TRUE(TryEnter(bot, rooms.front()) && TryEnter(bot, rooms.back()));
  EXPECT_FALSE(TryEnter(bot, rooms[1]));
  matchmaker.OnLeft(bot, rooms.back(), now);
  EXPECT_EQ(AssignAndCountBots(), 1u) << "only the last room needs another bot";
}

TEST_F(MatchmakerTest, MatchesAnAbandonedPlayerByTheirTrophies) {
  AddManyBattles();
  const std::string room = AssignRoom("a", 0).room;
  ASSERT_EQ(AssignRoom("b", 150).room, room);
  TryEnter("a", room);
  matchmaker.OnLeft("b", room, now);
  EXPECT_TRUE(AssignRoom("expert", 3'000).isMaster);
  EXPECT_EQ(AssignRoom("c", 150).room, room);
}

/// Strangers wait by turns, enter, and never play. On a server with bots, a search must lead to one of them
/// at most, even if the player's client has to ask for another room. Only cancelling ends the search.
TEST_F(MatchmakerTest, OneFailedMatchLeadsToABot) {
  AssignAndCountBots();
  const std::int64_t begin = now;
  std::string room = AssignRoom("stranger 1").room;
  ASSERT_EQ(AssignRoom("a").room, room);
  EXPECT_EQ(AssignRoom("a").room, room) << "the first reply may have been lost";
  for (const char* user : {"stranger 1", "a"}) TryEnter(user, room);
  now += 3;
  matchmaker.OnBattleDelayed("stranger 1", room, now);
  SearchAndEnter("stranger 2");
  room = SearchAndEnter("a");
  now += 3;
  EXPECT_TRUE(AssignRoom("stranger 3").isMaster || AssignRoom("stranger 3").room != room);
  std::size_t bots = 0;
  for (const BotRequest& call : matchmaker.AssignBots(now, 6)) bots += call.room == room;
  EXPECT_EQ(bots, 1u) << "after " << now - begin << " seconds";
  matchmaker.Cancel("a", room, now);
  AssignRoom("b");
  EXPECT_FALSE(AssignRoom("a").isMaster) << "a new search may lead to a player again";
}

/// A stranger who never enters the room claims to wait there alone. The master must keep the room.
TEST_F(MatchmakerTest, AGuestCannotTakeTheMastersPlace) {
  const std::string room = AssignRoom("a").room;
  TryEnter("a", room);
  ASSERT_EQ(AssignRoom("stranger").room, room);
  EXPECT_FALSE(matchmaker.UpdateWaitingPlayer("stranger", now).isMaster);
  EXPECT_TRUE(matchmaker.UpdateWaitingPlayer("a", now).isMaster);
}

/// The bots share their accounts, so the account of a bot that gives up also plays elsewhere.
TEST_F(MatchmakerTest, ABotThatGivesUpIsReplaced) {
  std::vector<std::string> rooms;
  for (std::size_t i = 0; i <= Constants::botUserIds.size(); ++i) {
    RoomName game{.version = "1"};
    game.dungeon.level = static_cast<int>(i);  // so that the players don't meet each other
    rooms.push_back(
        matchmaker.AssignRoom({.user = std::to_string(i), .game = game, .regions = {"kr"}}, now).room);
    TryEnter(std::to_string(i), rooms.back());
  }
  now += 6;
  ASSERT_EQ(AssignAndCountBots(), rooms.size());
  const std::string bot(Constants::botUserIds[0]);
  EXPECT_TRUE(TryEnter(bot, rooms.front()));
  matchmaker.Cancel(bot, rooms.back(), now);
  EXPECT_EQ(AssignAndCountBots(), 1u);
}

/// A guest asks for another room, but stays in the first one. No other player may be sent there or blamed.
TEST_F(MatchmakerTest, ARoomStaysFullUntilItsGuestHasLeft) {
  const std::string room = AssignRoom("a").room;
  ASSERT_EQ(AssignRoom("vandal").room, room);
  for (const char* user : {"a", "vandal"}) TryEnter(user, room);
  EXPECT_NE(AssignRoom("vandal").room, room);
  EXPECT_NE(AssignRoom("b").room, room);
}

TEST_F(MatchmakerTest, OnlyTheMasterMayCreateTheRoom) {
  const std::string room = AssignRoom("a").room;
  ASSERT_EQ(AssignRoom("b").room, room);
  for (const bool mayCreate : {true, false}) {
    EXPECT_EQ(matchmaker.CanEnter("a", room, mayCreate), mayCreate);
    EXPECT_EQ(matchmaker.CanEnter("b", room, mayCreate), !mayCreate);
  }
}

/// A guest asks whether they may enter a room that doesn't exist yet, and never comes back. The master must
/// still get a bot.
TEST_F(MatchmakerTest, AGuestWhoWasOnlyAllowedToEnterIsAbsent) {
  const std::string room = AssignRoom("a").room;
  ASSERT_EQ(AssignRoom("b").room, room);
  EXPECT_TRUE(matchmaker.CanEnter("b", room, false));
  TryEnter("a", room);
  now += 8;
  EXPECT_EQ(AssignAndCountBots(), 1u);
  EXPECT_EQ(CountMissedMatches("b"), 1);
}

/// The master doesn't create the room in time. The guest gets another room and isn't blamed, and no one else
/// is sent to the first one, not even a bot. A slow master keeps the room, and can still meet others there.
TEST_F(MatchmakerTest, ARoomThatIsNotCreatedInTimeGetsNoGuests) {
  const std::string room = AssignRoom("slow").room;
  ASSERT_EQ(AssignRoom("a").room, room);
  now += 2;
  EXPECT_EQ(AssignRoom("a").room, room) << "the master still has time";
  now += 1;
  const std::string other = SearchAndEnter("a");
  EXPECT_NE(other, room);
  EXPECT_EQ(CountMissedMatches("a"), 0);
  EXPECT_EQ(CountMissedMatches("slow"), 1);
  EXPECT_EQ(AssignRoom("b").room, other);
  EXPECT_NE(SearchAndEnter("c"), room);
  now += 6;
  EXPECT_EQ(AssignAndCountBots(), 1u) << "only c needs a bot that can enter";
  EXPECT_EQ(AssignRoom("slow").room, room);
  EXPECT_TRUE(TryEnter("slow", room));
  EXPECT_EQ(AssignAndCountBots(), 1u);
}

/// The master never creates the room, and the guest's client doesn't ask for another one.
TEST_F(MatchmakerTest, AGuestIsNotBlamedForAMissingRoom) {
  AssignRoom("vandal");
  ASSERT_FALSE(AssignRoom("a").isMaster);
  now += 9;
  matchmaker.RemoveAbsentPlayers(now);
  EXPECT_EQ(CountMissedMatches("a"), 0);
  EXPECT_EQ(CountMissedMatches("vandal"), 1);
}

/// On a server with bots, a search leads to one other player at most. Players who are sent to the room but
/// never enter it don't count.
TEST_F(MatchmakerTest, OnlyOpponentsInTheRoomCountAsAMatch) {
  AssignAndCountBots();
  const std::string room = SearchAndEnter("a");
  ASSERT_EQ(AssignRoom("stranger").room, room);
  matchmaker.Cancel("stranger", room, now);
  EXPECT_EQ(SearchAndEnter("b"), room);
  matchmaker.OnLeft("b", room, now);
  EXPECT_NE(SearchAndEnter("c"), room);
}

/// When a guest leaves, the master's client leaves the room too. The master must not be blamed if another
/// guest has been sent there meanwhile.
TEST_F(MatchmakerTest, AnAbandonedPlayerIsNotBlamed) {
  const std::string room = SearchAndEnter("a");
  ASSERT_EQ(SearchAndEnter("stranger 1"), room);
  matchmaker.OnLeft("stranger 1", room, now);
  ASSERT_EQ(AssignRoom("stranger 2").room, room);
  matchmaker.OnLeft("a", room, now);
  EXPECT_EQ(CountMissedMatches("a"), 0);
}

/// Strangers ask for rooms by turns, and never create them. Once a bot is due, a player must no longer be
/// sent to others.
TEST_F(MatchmakerTest, APlayerForWhomABotIsDueOnlyMeetsBots) {
  AssignAndCountBots();
  for (int i = 0; i < 2; ++i, now += 3) {
    const std::string room = AssignRoom("stranger " + std::to_string(i)).room;
    EXPECT_EQ(AssignRoom("a").room, room);
  }
  AssignRoom("another stranger");
  EXPECT_TRUE(AssignRoom("a").isMaster);
}

/// After a failed match, players only meet bots. If their address can't get another bot, two such players
/// must meet each other.
TEST_F(MatchmakerTest, PlayersMeetWhileNoBotIsFree) {
  AssignAndCountBots();
  const char address[] = "10.0.0.1";
  for (const char* user : {"a", "b"}) {
    const std::string room = SearchAndEnter(user, 0, address);
    ASSERT_EQ(SearchAndEnter("stranger"), room);
    matchmaker.Cancel("stranger", room, now);
    matchmaker.OnLeft("stranger", room, now);
  }
  EXPECT_NE(matchmaker.UpdateWaitingPlayer("a", now).room, matchmaker.UpdateWaitingPlayer("b", now).room);
  Quota::Reservation bots = usageLimits.bots.MakeEmptyReservation(address);
  while (bots.TryReserve(1)) {
  }
  matchmaker.UpdateWaitingPlayer("a", now);
  EXPECT_EQ(matchmaker.UpdateWaitingPlayer("b", now).room, matchmaker.UpdateWaitingPlayer("a", now).room);
}

/// A player stalls, and cancels the search before leaving. The opponent, who then leaves too, must not be
/// blamed.
TEST_F(MatchmakerTest, OnlyBlamesThePlayerWhoDelaysTheBattle) {
  const std::string room = AssignRoom("a").room;
  ASSERT_EQ(AssignRoom("vandal").room, room);
  for (const char* user : {"a", "vandal"}) TryEnter(user, room);
  matchmaker.Cancel("vandal", room, now);
  matchmaker.OnBattleDelayed("vandal", room, now);
  matchmaker.OnLeft("a", room, now);
  EXPECT_EQ(CountMissedMatches("vandal"), 3);
  EXPECT_EQ(CountMissedMatches("a"), 0);
}

}  // namespace
}  // namespace Viza
