#include "widgets/badges/red_badge.h"

#include "core/app_service.h"
#include "fixtures/one_world.h"

namespace Viza {
namespace {

class RedBadges : public OneWorld {
 protected:
  RedBadge& MakeBadge(const std::string& attributes) {
    const std::string page = "Page" + std::to_string(++m_pageCount);
    AddTemplate(page, "<Canvas><RedBadge name='badge' size='64 60' " + attributes + "/></Canvas>");
    return *Instantiate(page).Find("badge")->Get<RedBadge>();
  }
  /// Returns "dot" if the badge shows only a dot, otherwise its text. Empty if the badge isn't visible.
  static std::string VisibleText(const RedBadge& badge) {
    const SceneObject& dots = *badge.Object().Child(0);
    if (dots.Find("Circle")->IsActiveInScene()) return "dot";
    if (!dots.Find("Square")->IsActiveInScene()) return "";
    return dots.GetHereOrBelow<Label>()->text.GetDisplayedText();
  }
  static void Publish(NotificationType type, int index, int count) {
    AppService::UINotification().Publish(type, index, count);
  }

 private:
  int m_pageCount = 0;
};

TEST_F(RedBadges, ShowCountsInTheStyleOfTheirType) {
  Publish(NotificationType::InboxUnread, 0, 12);  // badges created later must include this count
  const std::pair<const char*, const char*> looks[] = {
      {"RedDotOnly", "dot"}, {"RedDotNumber", "12"}, {"RedDotNew", "New"}, {"RedDotHidden", ""}};
  for (const auto& [type, expected] : looks) {
    const RedBadge& badge = MakeBadge("noti-types='InboxUnread' badge-type='" + std::string(type) + "'");
    EXPECT_EQ(VisibleText(badge), expected);
  }
  RedBadge& sum = MakeBadge("noti-types='InboxUnread AttendanceReceivable' badge-type='RedDotNumber'");
  // This has no effect, because the template has set the types.
  sum.Init(RedBadgeType::RedDotOnly, RedBadgeCountType::Each, {});
  Publish(NotificationType::AttendanceReceivable, 0, 1);
  EXPECT_EQ(VisibleText(sum), "13");
  Publish(NotificationType::InboxUnread, 0, 0);
  Publish(NotificationType::AttendanceReceivable, 0, 0);
  EXPECT_EQ(VisibleText(sum), "");
}

TEST_F(RedBadges, CountOneIndexOrARangeEvenWhileHidden) {
  RedBadge& badge = MakeBadge("");
  badge.Init(RedBadgeType::RedDotNumber, RedBadgeCountType::Each,
             {NotificationType::TowerUpgradeable, NotificationType::TowerNewAcquired});
  badge.SetIndex(2);
  Publish(NotificationType::TowerNewAcquired, 2, 1);
  Publish(NotificationType::TowerUpgradeable, 2, 0);  // must not change the count of TowerNewAcquired
  Publish(NotificationType::TowerUpgradeable, 3, 5);
  EXPECT_EQ(VisibleText(badge), "1");
  badge.Object().SetActive(false);
  Publish(NotificationType::TowerNewAcquired, 2, 4);
  badge.Object().SetActive(true);
  EXPECT_EQ(VisibleText(badge), "4");

  RedBadge& range = MakeBadge("");
  range.Init(RedBadgeType::RedDotNumber, RedBadgeCountType::TypeIndexRange,
             {NotificationType::SevenDaysMissionCompleted});
  range.SetIndexRange(101, 105);
  for (const int id : {100, 101, 105, 106}) Publish(NotificationType::SevenDaysMissionCompleted, id, 1);
  EXPECT_EQ(VisibleText(range), "2");
}

}  // namespace
}  // namespace Viza
