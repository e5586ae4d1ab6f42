#pragma once
#include <vector>

#include "core/badges/ui_notification_manager.h"
#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Viza {

/// What a badge with something to tell looks like.
DEFINE_ENUM(RedBadgeType, RedDotOnly, RedDotNumber, RedDotNew, RedDotHidden)

/// Which counts it follows: all of its types, those of one index, or of a range of indices.
DEFINE_ENUM(RedBadgeCountType, TypeSum, Each, TypeIndexRange)

/// Templates name them one after the other: noti-types="InboxUnread AttendanceReceivable".
struct NotificationTypes : std::vector<NotificationType> {
  using std::vector<NotificationType>::vector;
  static NotificationTypes FromText(std::string_view names);
};

/// The small red marker of what waits for the player. It counts nothing: it shows what has been published.
///
///     <RedBadge style="red-badge" noti-types="InboxUnread" badge-type="RedDotNumber"/>
///
/// With types in the template it goes by itself; without, code calls `Init` and then `SetIndex` or
/// `SetIndexRange`.
class RedBadge : public Component, public INotificationTarget {
 public:
  /// Only the first call counts, and none when the template has given the types.
  void Init(RedBadgeType type, RedBadgeCountType countType, NotificationTypes types);
  void SetIndex(int newIndex);
  void SetIndexRange(int start, int end);
  void ReSubscribe();
  /// As it was last published.
  int Count() const;

  bool IsValid() const override { return Object().ActiveInScene() && !Object().IsDying(); }
  void NoticeEach(NotificationType type, int noticed, int count) override;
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
