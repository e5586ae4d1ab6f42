#include "services/functions/customer.h"

namespace Viza {
namespace {

class TicketFunctions : public Customer {
 protected:
  TicketFunctions() {
    now = 1'700'006'400;  // midnight; a minute later, the next tickets are almost four hours away
    Wait(60);
    Try("register", R"({"Language":"2"})");
  }
  InventoryTicket Tickets() { return Read<InventoryTicket>("ticket"); }
  /// Sets how many co-op admissions and dungeon hearts the player has left. Also sets the number of co-op
  /// tickets won today to 120.
  void Leave(int admissions, int hearts) {
    InventoryTicket tickets = Renewed();
    tickets.CoopAdmission = admissions;
    tickets.dh = hearts;
    tickets.RewardAmounts = 120;
    Write("ticket", tickets);
  }
  InventoryTicket Renewed() {
    Try("renewTickets");
    return reply.Get<InventoryTicket>("userTicket");
  }
};

TEST_F(TicketFunctions, ATicketArrivesEveryFourHoursUpToThree) {
  Leave(0, 2);
  struct {
    int hours, admissions, hearts, rewardAmounts;
  } cases[] = {{3, 0, 2, 120}, {1, 1, 3, 120}, {8, 3, 3, 120}, {12, 3, 3, 0}};
  for (const auto& [hours, admissions, hearts, rewardAmounts] : cases) {
    Wait(hours * 3600);
    const InventoryTicket tickets = Renewed();
    EXPECT_EQ(tickets.CoopAdmission, admissions);
    EXPECT_EQ(tickets.dh, hearts);
    EXPECT_EQ(tickets.RewardAmounts, rewardAmounts);
    EXPECT_GT(tickets.CoopTicketNextRefreshTimestamp, now)
        << "the next ticket must be in the future, or the client would ask again at once";
    EXPECT_GT(tickets.dhts, now);
  }
}

TEST_F(TicketFunctions, ATicketCanBeBoughtBelowTheLimit) {
  EXPECT_TRUE(Try("coopTicketRefill"));
  EXPECT_TRUE(reply.Get<bool>("refilled"))
      << "the player already has all tickets, so there is nothing to pay for";
  EXPECT_EQ(Balance("DI"), 100);
  Leave(0, 0);
  EXPECT_TRUE(Try("coopTicketRefill"));
  EXPECT_FALSE(reply.Get<bool>("refilled"));
  EXPECT_EQ(reply.Get<int>("addedResult"), 1);
  EXPECT_TRUE(Try("refillDungeonHeart"));
  EXPECT_EQ(reply.Get<int>("dh"), 1);
  EXPECT_EQ(Balance("DI"), 70);

  Wait(4 * 3600);  // another heart has arrived that the client doesn't know about
  EXPECT_TRUE(Try("refillDungeonHeart"));
  EXPECT_TRUE(reply.Get<bool>("refilled"));
  EXPECT_EQ(reply.Get<int>("dh"), 2);
  EXPECT_EQ(Balance("DI"), 70);
}

TEST_F(TicketFunctions, AdvertisementsGiveThreeTicketsADay) {
  const std::string watched = R"({"RequestCount":1,"IsAdWatched":true})";
  EXPECT_FALSE(Try("earnDungeonHeart", watched)) << "the player already has all hearts";
  for (int i = 0; i < 3; ++i) {
    Leave(0, 0);
    EXPECT_TRUE(Try("earnDungeonHeart", watched));
  }
  Leave(0, 0);
  EXPECT_FALSE(Try("earnDungeonHeart", watched));
  EXPECT_TRUE(Try("coopTicketAddValue", watched)) << "each kind of ticket should have its own limit";
  for (const char* bad :
       {R"({"RequestCount":1,"IsAdWatched":false})", R"({"RequestCount":-1,"IsAdWatched":true})",
        R"({"RequestCount":1000000,"IsAdWatched":true})"})
    EXPECT_FALSE(Try("coopTicketAddValue", bad)) << bad;
  WaitForMidnight();
  Leave(0, 0);
  EXPECT_TRUE(Try("earnDungeonHeart", watched));
}

TEST_F(TicketFunctions, AMirrorTicketComesBackOnce) {
  EXPECT_FALSE(Try("returnMirrorTicket"));
  EXPECT_TRUE(Try("consumeMirrorTicket"));
  EXPECT_TRUE(Try("returnMirrorTicket"));
  EXPECT_FALSE(Try("returnMirrorTicket"));
  EXPECT_EQ(Tickets().MirrorMode, 1);
  for (const bool isPaid : {true, false}) {  // the second request is for the same game
    EXPECT_TRUE(Try("mirrorModeTicketBuyAndUse"));
    EXPECT_EQ(reply.Get<bool>("paid"), isPaid);
    EXPECT_EQ(Balance("DI"), 90);
  }
  EXPECT_TRUE(Try("consumeMirrorTicket"));
  EXPECT_EQ(Tickets().MirrorMode, 1);
}

TEST_F(TicketFunctions, AMirrorTicketIsReturnedAtTheNextLogin) {
  EXPECT_TRUE(Try("consumeMirrorTicket"));
  EXPECT_EQ(Tickets().MirrorMode, 0);
  for (int signIns = 0; signIns < 2; ++signIns) {
    EXPECT_TRUE(Try("updateAfterLogin"));
    EXPECT_EQ(Tickets().MirrorMode, 1);
  }
}

}  // namespace
}  // namespace Viza
