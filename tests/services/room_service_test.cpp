#include "services/rooms/room_service.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

/// Two players who speak to the service without a client.
class RoomServiceTest : public testing::Test {
 protected:
  template <class Kind>
  void Say(int connection, const Kind& ask) {
    Bytes message;
    WriteRoomMessage<Ask::Any>(ask, message);
    service.Receive(connection, message, now);
  }
  void Come(int connection, Entering how) {
    Say(connection, Ask::Hello{"player " + std::to_string(connection), "token"});
    Say(connection, Ask::Enter{how, kRoom, {}});
  }
  void SetReady(int connection) { Say(connection, Ask::Write{connection, false, {{"ready", 1}}}); }
  /// Player 1 gives up.
  void End() { Say(1, Ask::Write{0, true, {{"result", RoomTable{{"loser", "player 1"}}}}}); }

  const std::string kRoom = "kr-1-GB-7";
  std::int64_t now = 1'000;
  std::vector<std::int64_t> played;
  bool isDiskFull = false;
  RoomService service{{.isUser = [](auto&, auto&) { return true; },
                       .resultWritten = [this](const RoomResult& result) -> std::optional<bool> {
                         if (isDiskFull) return std::nullopt;
                         for (const RoomPlayer& player : result.players)
                           played.push_back(player.playedMilliseconds);
                         return true;
                       }},
                      [](int, const Bytes&, Delivery) {}};
};

TEST_F(RoomServiceTest, KnowsHowLongEachHasPlayed) {
  Come(1, Entering::Create);
  SetReady(1);
  now += 100'000;  // alone
  End();
  Come(2, Entering::Join);
  now += 10'000;
  SetReady(2);
  now += 5'000;
  service.Lost(2, now);
  now += 1'000;
  Come(2, Entering::Rejoin);
  now += 2'000;
  service.Lost(2, now);
  now += 4'000;
  End();
  EXPECT_EQ(played, (std::vector<std::int64_t>{12'000, 7'000}));
}

TEST_F(RoomServiceTest, KeepsAResultUntilItIsSaved) {
  Come(1, Entering::Create);
  Come(2, Entering::Join);
  SetReady(1);
  SetReady(2);
  now += 5'000;
  isDiskFull = true;
  End();
  End();
  for (const int connection : {1, 2}) Say(connection, Ask::Leave{});
  const auto pass = [this](int seconds) {
    for (; seconds > 0; --seconds) service.Step(now += 1'000);
  };
  pass(60);  // the room is gone
  isDiskFull = false;
  pass(10);
  EXPECT_EQ(played, (std::vector<std::int64_t>{5'000, 5'000})) << "once";
}

}  // namespace
}  // namespace Viza
