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
  void SendPresence(const std::string& sender, const std::string& address = "192.0.2.1") {
    const ServiceRequest request{
        .path = kPresencePath, .ticket = sender, .body = {}, .callerNetworkId = address};
    EXPECT_EQ(services.Handle(request, now).status, 200);
  }
  void ExpectLines(const std::vector<std::string>& expected) {
    EXPECT_EQ(std::exchange(lines, {}), expected);
  }

  std::vector<std::string> lines;
};

TEST_F(ActivityLogTest, LogsWhoJoinsAndLeaves) {
  const std::string ada = AddPlayer("Ada"), adasTicket = ticket;
  const std::string bo = SignIn("Bo").PlayFabId;  // has no name yet
  SendPresence(adasTicket);
  SendPresence(ticket);
  ExpectLines({"Ada (player id " + ada + ") joined from 192.0.2.1",
               "A new player (player id " + bo + ") joined from 192.0.2.1"});
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "Bo"});
  for (int i = 0; i < 10; ++i) {
    now += kPresenceIntervalSeconds;
    SendPresence(ticket);
    if (i % 3 == 0) SendPresence(adasTicket);  // the other reports get lost
    services.RunMaintenance(now);
  }
  ExpectLines({"A new player (player id " + bo + ") is now called Bo"});
  for (int second = 0; second < 120; ++second) {
    services.RunMaintenance(++now);
    if (second % kPresenceIntervalSeconds == 0) SendPresence(adasTicket);
  }
  ExpectLines({"Bo (player id " + bo + ") left"});

  EXPECT_EQ(services.Handle({.path = kPresencePath, .ticket = "invalid", .body = {}}, now).status, 401);
  services.GetAccountService().Ban(bo, "", kPermanentBan);
  EXPECT_EQ(services.Handle({.path = kPresencePath, .ticket = ticket, .body = {}}, now).status, 401);
  ExpectLines({});

  SignIn("Ada");
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "Eve"});
  SendPresence(adasTicket);
  ExpectLines({"Ada (player id " + ada + ") is now called Eve"});
}

TEST_F(ActivityLogTest, LogsBattlesAndTheirWinners) {
  const std::string ada = AddPlayer("Ada"), secondAda = SignIn("another Ada").PlayFabId,
                    bot(Constants::botUserIds[0]);
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "Ada"});
  const auto host = services.MakeRoomServiceHost([this] { return now; });
  const auto play = [&](const std::string& room, const std::string& winner, const std::string& loser,
                        const RoomTable& values) {
    host->OnBattleStarted(room, {loser, winner});
    RoomResult result{.room = room,
                      .game = RoomName::Parse(room),
                      .winner = {.user = winner, .playedMilliseconds = 600'000},
                      .loser = {.user = loser, .playedMilliseconds = 600'000},
                      .roomMilliseconds = 600'000,
                      .battleMilliseconds = 600'000,
                      .values = values};
    EXPECT_TRUE(host->SaveResult(result));
  };
  const std::string first = "Ada (player id " + ada + ")", second = "Ada (player id " + secondAda + ")";
  play("kr-1-GB-1", ada, secondAda, {});
  ExpectLines({second + " plays against " + first + ", Battle Mode", first + " won against " + second});
  play("kr-1-GBWF-2", secondAda, ada, {});
  ExpectLines({first + " plays against " + second + ", friendly duel", second + " won against " + first});
  play("kr-1-GM-3", ada, secondAda, {{"isDraw", true}});
  ExpectLines(
      {second + " plays against " + first + ", Mirror Mode", first + " and " + second + " played a draw"});
  play("kr-1-GB-4", bot, ada, {});
  ExpectLines({first + " plays against a bot, Battle Mode", first + " lost against a bot"});
  host->OnBattleStarted("kr-1-GM-4", {bot, ada});
  ExpectLines({first + " plays against a bot, Mirror Mode"});
  play("kr-1-GCWF-5", ada, secondAda, {{"wave", 7}});
  ExpectLines(
      {second + " plays with " + first + ", Co-op Mode", first + " and " + second + " reached wave 7"});
}

TEST_F(ActivityLogTest, OneAddressCannotUseUpTheLinesOfOthers) {
  const auto host = services.MakeRoomServiceHost([this] { return now; });
  const std::string honest = AddPlayer("Ada"), honestTicket = ticket;
  std::vector<std::string> flooders;
  for (int i = 0; i < 40; ++i) {
    flooders.push_back(AddPlayer("Flooder " + std::to_string(i)));
    SendPresence(ticket, "192.0.2.1");
  }
  for (const std::string& first : flooders)
    for (const std::string& second : flooders)
      if (first != second) host->OnBattleStarted("kr-1-GB-1", {first, second});
  EXPECT_EQ(lines.back(), "A line was omitted, because there were too many about players of one address");
  lines.clear();
  host->OnBattleStarted("kr-1-GB-1", {flooders[0], std::string(Constants::botUserIds[0])});
  ExpectLines({});  // a bot doesn't raise the limit
  SendPresence(honestTicket, "192.0.2.2");
  host->OnBattleStarted("kr-1-GB-1", {flooders[0], honest});
  ExpectLines({"Ada (player id " + honest + ") joined from 192.0.2.2", "Flooder 0 (player id " + flooders[0] +
                                                                           ") plays against Ada (player id " +
                                                                           honest + "), Battle Mode"});
}

TEST_F(ActivityLogTest, NamesOfOldAccountsAreReadable) {
  const std::string id = AddPlayer("Ada\uFFFF\n");
  SendPresence(ticket);
  ExpectLines({"Ada   (player id " + id + ") joined from 192.0.2.1"});
}

}  // namespace
}  // namespace Viza
