#pragma once
#include <vector>

#include "core/badges/ui_notification_manager.h"
#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Viza {

/// What the badge looks like if its count isn't 0.
DEFINE_ENUM(RedBadgeType, RedDotOnly, RedDotNumber, RedDotNew, RedDotHidden)

/// The counts that the badge adds up: all counts of its types, those with one index, or those in a range of
/// indices.
DEFINE_ENUM(RedBadgeCountType, TypeSum, Each, TypeIndexRange)

/// Templates separate the names by spaces: noti-types="InboxUnread AttendanceReceivable".
struct NotificationTypes : std::vector<NotificationType> {
  using std::vector<NotificationType>::vector;
  static NotificationTypes FromText(std::string_view names);
};

/// The small red marker on things that need the player's attention. It is hidden while its count is 0.
///
///     <RedBadge style="red-badge" noti-types="InboxUnread" badge-type="RedDotNumber"/>
///
/// Call `Init`, unless the template sets the types. If the badge doesn't show the sum of its types, set its
/// index or range of indices too.
class RedBadge : public Component, public INotificationTarget {
 public:
  /// Sets what the badge counts and how it looks. Only the first call has an effect. If the template sets the
  /// types, the badge calls this itself when it is enabled.
  void Init(RedBadgeType type, RedBadgeCountType countType, NotificationTypes types);
  void SetIndex(int newIndex);
  void SetIndexRange(int start, int end);
  void ReSubscribe();
  int Count() const;

  bool IsValid() const override { return Object().IsActiveInScene() && !Object().IsDying(); }
  void NoticeEach(NotificationType type, int changedIndex, int count) override;
  void NoticeTypeSum(const std::vector<NotificationType>& types, int count) override;
  void NoticeTypeIndexRange(NotificationType type, int start, int end, int count) override;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { UnSubscribe(); }
  void OnDestroyed() override;
  void Preview() { Show(3); }

 private:
  void Show(int count);
  void Subscribe();
  void UnSubscribe();
  void Refresh();

  RedBadgeType badgeType{};
  RedBadgeCountType badgeCountType{};
  NotificationTypes notiTypes;
  Ref<SceneObject> circleDot, squareDot;
  Ref<Label> label;
  int index = 0, startIndex = -1, endIndex = -1;
  bool isInit = false;
  COMPONENT(RedBadge, Component, badgeType, badgeCountType, notiTypes, index, startIndex, endIndex, Preview)
};

}  // namespace Viza
