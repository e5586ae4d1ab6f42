#include "services/activity_log.h"

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/constants/bots.h"
#include "services/one_player.h"

namespace Viza {
namespace {

class ActivityLogTest : public OnePlayer {
 protected:
  ActivityLogTest()
      : OnePlayer(
            {.content = ContentFolderForTestClock(),
             .seed = 1,
             .logSink = MakeFailOnErrorSink(),
             .activityLogSink = [this](LogLevel, std::string_view line) { lines.emplace_back(line); }}) {}

  std::string AddPlayer(const std::string& nickname) {
    const std::string id = SignIn(nickname).PlayFabId;
    Write(PlayerDataKey::player, PlayerData_Player{.nickname = nickname});
    return id;
  }
  void ExpectLines(const std::vector<std::string>& expected) {
    EXPECT_EQ(std::exchange(lines, {}), expected);
  }

  std::vector<std::string> lines;
};

TEST_F(ActivityLogTest, LogsWhoJoinsAndLeaves) {
  const std::string ada = AddPlayer("Ada"), adasTicket = ticket;
  const std::string bo = SignIn("Bo").PlayFabId;  // has no name yet
  const auto sendPresence = [&](const std::string& sender) {
    EXPECT_EQ(services.Handle({.path = kPresencePath, .ticket = sender, .body = {}}, now).status, 200);
  };
  sendPresence(adasTicket);
  sendPresence(ticket);
  ExpectLines({"Ada joined (player id " + ada + ")", "A new player joined (player id " + bo + ")"});
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "Bo"});
  for (int i = 0; i < 10; ++i) {
    now += kPresenceIntervalSeconds;
    sendPresence(ticket);
    if (i % 3 == 0) sendPresence(adasTicket);  // the other reports get lost
    services.RunMaintenance(now);
  }
  ExpectLines({"A new player is now called Bo (player id " + bo + ")"});
  for (int second = 0; second < 120; ++second) {
    services.RunMaintenance(++now);
    if (second % kPresenceIntervalSeconds == 0) sendPresence(adasTicket);
  }
  ExpectLines({"Bo left (player id " + bo + ")"});

  EXPECT_EQ(services.Handle({.path = kPresencePath, .ticket = "invalid", .body = {}}, now).status, 401);
  services.GetAccountService().Ban(bo, "", kPermanentBan);
  EXPECT_EQ(services.Handle({.path = kPresencePath, .ticket = ticket, .body = {}}, now).status, 401);
  ExpectLines({});

  SignIn("Ada");
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "Eve"});
  const RoomServiceHost host = services.MakeRoomServiceHost([this] { return now; });
  host.onBattleStarted("kr-1-GB-1", {ada, std::string(Constants::botUserIds[0])});
  ExpectLines({"Ada is now called Eve (player id " + ada + ")", "Eve plays against a bot (Battle Mode)"});
}

TEST_F(ActivityLogTest, LogsBattlesAndTheirWinners) {
  const std::string ada = AddPlayer("Ada"), bo = AddPlayer("Bo"), bot(Constants::botUserIds[0]);
  const RoomServiceHost host = services.MakeRoomServiceHost([this] { return now; });
  const auto play = [&](const std::string& room, const std::string& winner, const std::string& loser,
                        const RoomTable& values) {
    host.onBattleStarted(room, {loser, winner});
    RoomResult result{.room = room,
                      .game = RoomName::Parse(room),
                      .winner = {.user = winner, .playedMilliseconds = 600'000},
                      .loser = {.user = loser, .playedMilliseconds = 600'000},
                      .roomMilliseconds = 600'000,
                      .battleMilliseconds = 600'000,
                      .values = values};
    EXPECT_TRUE(host.saveResult(result));
  };
  play("kr-1-GB-1", ada, bo, {});
  ExpectLines({"Bo plays against Ada (Battle Mode)", "Ada won against Bo"});
  play("kr-1-GM-2", ada, bo, {{"isDraw", true}});
  ExpectLines({"Bo plays against Ada (Mirror Mode)", "Ada and Bo played a draw"});
  play("kr-1-GB-3", ada, bot, {});
  ExpectLines({"Ada plays against a bot (Battle Mode)", "Ada won against a bot"});
  play("kr-1-GCWF-4", ada, bo, {{"wave", 7}});
  ExpectLines({"Bo plays with Ada (Co-op Mode)", "Ada and Bo reached wave 7"});
}

}  // namespace
}  // namespace Viza
