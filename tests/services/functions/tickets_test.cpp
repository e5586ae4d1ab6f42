#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

class TicketFunctions : public ServerFunctionsFixture {
 protected:
  TicketFunctions() {
    now = 1'700'006'400;  // midnight; a minute later, the next tickets are almost four hours away
    Wait(60);
    TryCall("register", R"({"Language":"2"})");
  }
  InventoryTicket ReadTickets() { return Read<InventoryTicket>("ticket"); }
  /// Sets how many co-op admissions and dungeon hearts the player has left. Also sets the number of co-op
  /// tickets won today to 120.
  void SetAdmissionsAndHearts(int admissions, int hearts) {
    InventoryTicket tickets = RenewTickets();
    tickets.CoopAdmission = admissions;
    tickets.dh = hearts;
    tickets.RewardAmounts = 120;
    Write("ticket", tickets);
  }
  InventoryTicket RenewTickets() {
    TryCall("renewTickets");
    return reply.Get<InventoryTicket>("userTicket");
  }
};

TEST_F(TicketFunctions, ATicketArrivesEveryFourHoursUpToThree) {
  SetAdmissionsAndHearts(0, 2);
  struct {
    int hours, admissions, hearts, rewardAmounts;
  } cases[] = {{3, 0, 2, 120}, {1, 1, 3, 120}, {8, 3, 3, 120}, {12, 3, 3, 0}};
  for (const auto& [hours, admissions, hearts, rewardAmounts] : cases) {
    Wait(hours * 3600);
    const InventoryTicket tickets = RenewTickets();
    EXPECT_EQ(tickets.CoopAdmission, admissions);
    EXPECT_EQ(tickets.dh, hearts);
    EXPECT_EQ(tickets.RewardAmounts, rewardAmounts);
    EXPECT_GT(tickets.CoopTicketNextRefreshTimestamp, now)
        << "the next ticket must be in the future, or the client would ask again at once";
    EXPECT_GT(tickets.dhts, now);
  }
}

TEST_F(TicketFunctions, ATicketCanBeBoughtBelowTheLimit) {
  EXPECT_TRUE(TryCall("coopTicketRefill"));
  EXPECT_TRUE(reply.Get<bool>("refilled"))
      << "the player already has all tickets, so there is nothing to pay for";
  EXPECT_EQ(Balance("DI"), 100);
  SetAdmissionsAndHearts(0, 0);
  EXPECT_TRUE(TryCall("coopTicketRefill"));
  EXPECT_FALSE(reply.Get<bool>("refilled"));
  EXPECT_EQ(reply.Get<int>("addedResult"), 1);
  EXPECT_TRUE(TryCall("refillDungeonHeart"));
  EXPECT_EQ(reply.Get<int>("dh"), 1);
  EXPECT_EQ(Balance("DI"), 70);

  Wait(4 * 3600);  // another heart has arrived that the client doesn't know about
  EXPECT_TRUE(TryCall("refillDungeonHeart"));
  EXPECT_TRUE(reply.Get<bool>("refilled"));
  EXPECT_EQ(reply.Get<int>("dh"), 2);
  EXPECT_EQ(Balance("DI"), 70);
}

TEST_F(TicketFunctions, AdvertisementsGiveThreeTicketsADay) {
  const std::string watched = R"({"RequestCount":1,"IsAdWatched":true})";
  EXPECT_FALSE(TryCall("earnDungeonHeart", watched)) << "the player already has all hearts";
  for (int i = 0; i < 3; ++i) {
    SetAdmissionsAndHearts(0, 0);
    EXPECT_TRUE(TryCall("earnDungeonHeart", watched));
  }
  SetAdmissionsAndHearts(0, 0);
  EXPECT_FALSE(TryCall("earnDungeonHeart", watched));
  EXPECT_TRUE(TryCall("coopTicketAddValue", watched)) << "each kind of ticket should have its own limit";
  for (const char* bad :
       {R"({"RequestCount":1,"IsAdWatched":false})", R"({"RequestCount":-1,"IsAdWatched":true})",
        R"({"RequestCount":1000000,"IsAdWatched":true})"})
    EXPECT_FALSE(TryCall("coopTicketAddValue", bad)) << bad;
  WaitForMidnight();
  SetAdmissionsAndHearts(0, 0);
  EXPECT_TRUE(TryCall("earnDungeonHeart", watched));
}

TEST_F(TicketFunctions, AMirrorTicketComesBackOnce) {
  EXPECT_FALSE(TryCall("returnMirrorTicket"));
  EXPECT_TRUE(TryCall("consumeMirrorTicket"));
  EXPECT_TRUE(TryCall("returnMirrorTicket"));
  EXPECT_FALSE(TryCall("returnMirrorTicket"));
  EXPECT_EQ(ReadTickets().MirrorMode, 1);
  for (const bool isPaid : {true, false}) {  // the second request is for the same game
    EXPECT_TRUE(TryCall("mirrorModeTicketBuyAndUse"));
    EXPECT_EQ(reply.Get<bool>("paid"), isPaid);
    EXPECT_EQ(Balance("DI"), 90);
  }
  EXPECT_TRUE(TryCall("consumeMirrorTicket"));
  EXPECT_EQ(ReadTickets().MirrorMode, 1);
}

TEST_F(TicketFunctions, AMirrorTicketIsReturnedAtTheNextLogin) {
  EXPECT_TRUE(TryCall("consumeMirrorTicket"));
  EXPECT_EQ(ReadTickets().MirrorMode, 0);
  for (int signIns = 0; signIns < 2; ++signIns) {
    EXPECT_TRUE(TryCall("updateAfterLogin"));
    EXPECT_EQ(ReadTickets().MirrorMode, 1);
  }
}

}  // namespace
}  // namespace Viza
