#include "bots/bots.h"
#include "fixtures/two_lobbies.h"
#include "lobby/scene/main_scene.h"
#include "online/rooms/room_client.h"
#include "player/session/online_manager.h"
#include "records/inbox.h"
#include "rules/global_common.h"
#include "rules/rewards/reward_type.h"

namespace Viza {
namespace {

/// Player A keeps the game in the background for a while.
class GameInBackground : public TwoLobbies {
 protected:
  template <class F>
  auto InA(const F& act) {
    return In(a, act);
  }
  /// Runs no frames of A's game for this number of seconds. After 6 seconds, its connection is closed.
  void Minimise(int seconds) {
    InA([&] { World::Current().GetStage().NotifyPauseChanged(true); });
    for (int frame = 0; frame < seconds * 50; ++frame) {
      services.Step(now += 20, b.GetClock().UnixSeconds());
      b.RunFrame(0.02f);
      if (frame == 300) InA([] { RoomClient::Instance().Disconnect(); });
    }
    a.Post([] { World::Current().GetStage().NotifyPauseChanged(false); });
    a.RunFrame(static_cast<float>(seconds));
  }
  std::string_view FrontPopupName() {
    return InA([]() -> std::string_view {
      const Popup* popup = MainScene::Instance()->GetCurrentPopup();
      return popup ? ClassName(typeid(*popup)) : "";
    });
  }
  bool IsInRoom() {
    return InA([] { return RoomClient::Instance().IsInRoom(); });
  }
};

/// The player switches to another program to send the room's code to a friend. The room must still be open
/// when they return.
TEST_F(GameInBackground, KeepsAFriendsRoomOpen) {
  InA([] { MainScene::Instance()->OpenFriendMatchUI(GameMode::Battle, "", 0); });
  Wait(0.5f);
  InA([] { CallOperation(*MainScene::Instance()->GetCurrentPopup(), "OnConfirm"); });
  Wait(3);
  const std::string room = InA([] { return RoomClient::Instance().CurrentRoom()->Name(); });
  for (const int seconds : {8, 40, 400}) {
    Minimise(seconds);
    Wait(10);
    ASSERT_TRUE(IsInRoom()) << seconds << FrontPopupName();
    EXPECT_EQ(InA([] { return RoomClient::Instance().CurrentRoom()->Name(); }), room);
  }
}

TEST_F(GameInBackground, DoesNotEndASearch) {
  for (const int seconds : {3, 12, 60}) {
    for (const float at : {0.1f, 0.5f, 3.0f}) {
      InA([] { MainScene::Instance()->PlayBattle(); });
      Wait(at);
      Minimise(seconds);
      Wait(6);
      EXPECT_EQ(FrontPopupName(), "MatchingPopup")
          << "minimised after " << at << " s, for " << seconds << " s";
      EXPECT_TRUE(IsInRoom()) << "minimised after " << at << " s, for " << seconds << " s";
      InA([] { MainScene::Instance()->GetCurrentPopup()->Close(); });
      Wait(1);
    }
  }
}

/// The player minimises the game while it searches for an opponent. They must still get into a battle with a
/// bot.
TEST_F(GameInBackground, StillFindsABotAsOpponent) {
  const Bots bots{services, 2, MakeFailOnErrorSink()};
  InA([] { GlobalCommon::hasEmbeddedServer = true; });
  const auto scene = [&] { return a.GetStage().SceneName(); };
  for (const auto& [at, seconds] : {std::pair(0.2f, 25), {1.5f, 25}, {2.6f, 12}}) {
    InA([] { MainScene::Instance()->PlayBattle(); });
    Wait(at);
    Minimise(seconds);
    for (int i = 0; i < 80 && scene() != "BattleScene"; ++i) Wait(0.5f);
    ASSERT_EQ(scene(), "BattleScene") << "minimised after " << at << " s, for " << seconds << " s";
    Wait(1);
    InA([] {
      OnlineManager::instance->Leave(OnlineManager::instance, {}, false);
      World::Current().GetStage().LoadScene("MainScene");
    });
    Wait(8);
    InA([] {
      while (Popup* popup = MainScene::Instance()->GetCurrentPopup()) popup->Close();
    });
    Wait(1);
  }
}

/// The clock is more than a year ahead for a while. Afterwards, the mail that seemed to have expired must
/// come back. No timer may keep the player waiting for long.
TEST_F(InTheLobby, AClockThatWasAheadLosesNoRewards) {
  const int now = TimeHelper::NowTimestamp();
  const MailReward gift{.type = RewardType::Diamond, .amount = 50};
  ChangeRecord(PlayerDataKey::inbox,
               Inbox{.unread = {{.id = "gift", .rewards = {gift}, .expiredAt = now + 86'400}}});
  const auto hasGift = [&] { return std::ranges::count(player.inbox.unread, "gift", &Mail::id) > 0; };
  const int trophies = player.BattleTrophy();
  constexpr int kSecondsAhead = 400 * 86'400;
  Clock& clock = world.GetClock();
  clock.SetUnixSeconds(now + kSecondsAhead);
  Wait(20);
  EXPECT_FALSE(hasGift());
  clock.SetUnixSeconds(now + 20);
  for (int i = 0; i < 10 && !FrontPopupName().empty(); ++i) {
    Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(0.5f);
  }
  Wait(10);
  ASSERT_EQ(world.GetStage().SceneName(), "MainScene");
  EXPECT_TRUE(hasGift());
  EXPECT_EQ(player.BattleTrophy(), trophies);
  constexpr int kDay = 86'400;
  EXPECT_LT(player.quest_daily->nextRefreshTimestamp, now + 2 * kDay);
  EXPECT_LT(player.quest_weekly->nextRefreshTimestamp, now + 8 * kDay);
  EXPECT_LT(player.dailyDeal->nextRefreshTimestamp, now + kDay);
  EXPECT_LT(player.freeDiamondDeal->nextTimestamp, now + 2 * kDay);
  EXPECT_LT(player.attendance.nextRefreshTimestamp, now + 2 * kDay);
  EXPECT_LT(player.ticket.CoopTicketNextRefreshTimestamp, now + kDay);
}

}  // namespace
}  // namespace Viza
