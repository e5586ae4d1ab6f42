#include "core/badges/ui_notification_manager.h"

#include "fixtures/one_world.h"

namespace Viza {
namespace {

struct Badge : Component, INotificationTarget {
  bool IsValid() const override { return true; }
  void NoticeEach(NotificationType, int index, int count) override {
    RecordNotice("each " + std::to_string(index), count);
  }
  void NoticeTypeSum(const std::vector<NotificationType>&, int count) override { RecordNotice("sum", count); }
  void NoticeTypeIndexRange(NotificationType, int start, int end, int count) override {
    RecordNotice(std::to_string(start) + "-" + std::to_string(end), count);
  }
  void RecordNotice(const std::string& what, int count) {
    notices += what + ":" + std::to_string(count) + " ";
    if (onNotice) onNotice();
  }
  std::string TakeNotices() { return std::exchange(notices, {}); }
  std::string notices;
  std::function<void()> onNotice;
};

class Badges : public OneWorld {
 protected:
  UINotificationManager manager;
  Badge& badge = NewObject("badge").Add<Badge>();
};

TEST_F(Badges, ReceiveTheCountsTheySubscribedTo) {
  using enum NotificationType;
  manager.SubscribeEach(InboxUnread, 0, &badge);
  manager.SubscribeTypeSum(InboxUnread, &badge);
  manager.SubscribeTypeSum(CustomerSupport, &badge);
  manager.SubscribeTypeIndexRange(DungeonStageReward, 1, 10, &badge);
  manager.SubscribeTypeIndexRange(DungeonStageReward, 0, 0, &badge);

  manager.Publish(InboxUnread, 0, 3);
  EXPECT_EQ(badge.TakeNotices(), "each 0:3 sum:3 ");
  manager.OnUnreadSupportMessages(2);
  manager.OnUnreadSupportMessages(0);
  EXPECT_EQ(badge.TakeNotices(), "sum:5 ") << "a report without new messages must not change the badge";
  for (const int index : {0, 1, 10, 11}) manager.Publish(DungeonStageReward, index, 1);
  EXPECT_EQ(badge.TakeNotices(), "1-10:1 1-10:2 ");
  EXPECT_EQ(manager.RequestCacheTypeIndexRange(DungeonStageReward, 1, 5), 0)
      << "this range has no subscriber";

  manager.Clear(InboxUnread);
  EXPECT_EQ(badge.TakeNotices(), "each 0:0 sum:2 ");
  manager.UnSubscribeAtTarget(&badge);
  manager.Publish(InboxUnread, 0, 9);
  EXPECT_EQ(badge.TakeNotices(), "");
  EXPECT_EQ(manager.RequestCacheEach(InboxUnread, 0), 9);
}

TEST_F(Badges, CanBeUnsubscribedDuringAnUpdate) {
  using enum NotificationType;
  Badge& other = NewObject("other").Add<Badge>();
  badge.onNotice = [&] { manager.UnSubscribeAtTarget(&other); };
  const std::array<std::function<void(Badge&)>, 3> waysToSubscribe{
      [&](Badge& who) { manager.SubscribeEach(DungeonStageReward, 1, &who); },
      [&](Badge& who) { manager.SubscribeTypeSum(DungeonStageReward, &who); },
      [&](Badge& who) { manager.SubscribeTypeIndexRange(DungeonStageReward, 1, 2, &who); }};
  for (const auto& subscribe : waysToSubscribe) {
    manager.Reset();
    subscribe(badge);
    subscribe(other);
    manager.Publish(DungeonStageReward, 1, 1);
    EXPECT_NE(badge.TakeNotices(), "");
    EXPECT_EQ(other.TakeNotices(), "");
  }
}

}  // namespace
}  // namespace Viza
