#pragma once
#include <compare>
#include <map>
#include <vector>

#include "core/badges/notification_type.h"
#include "engine/event.h"
#include "engine/ordered_map.h"
#include "engine/ref.h"

namespace Viza {

/// A badge widget: it hears the new total whenever a count that it covers changes.
class INotificationTarget {
 public:
  virtual bool IsValid() const = 0;
  virtual void NoticeEach(NotificationType type, int index, int count) = 0;
  virtual void NoticeTypeSum(const std::vector<NotificationType>& types, int count) = 0;
  virtual void NoticeTypeIndexRange(NotificationType type, int startIndex, int endIndex, int count) = 0;

 protected:
  ~INotificationTarget() = default;
};

/// The one store of the red badges' counts. It knows no rules: publishers count, subscribers show.
class UINotificationManager {
 public:
  using Target = Ref<INotificationTarget>;

  /// A report of unread messages from the support desk; 0 leaves the badge until somebody clears it.
  void OnSupportMessages(int unread);

  void Publish(NotificationType type, int index, int count);
  void ClearCache(NotificationType type, int index) { Publish(type, index, 0); }
  void Clear(NotificationType type);
  /// All that there is of a type: what is no longer among it has nothing to tell.
  void PublishAll(NotificationType type, const OrderedMap<int, bool>& isOn);

  int RequestCacheEach(NotificationType type, int index) const;
  int RequestCacheTypeSum(const Target& target) const;
  /// Both ends are included. 0 for a range that nobody has subscribed to.
  int RequestCacheTypeIndexRange(NotificationType type, int startIndex, int endIndex) const;

  void SubscribeEach(NotificationType type, int index, const Target& target);
  void SubscribeTypeSum(NotificationType type, const Target& target);
  void SubscribeTypeIndexRange(NotificationType type, int startIndex, int endIndex, const Target& target);
  void UnSubscribeAtTarget(const Target& target);
  void Reset();

  /// The deck page recomputes its tower badges.
  Event<> OnInventoryNotificationChanged;
  void InvokeInventoryNotificationChanged() { OnInventoryNotificationChanged.Raise(); }

 private:
  struct Key {
    NotificationType Type;
    int Index;
    auto operator<=>(const Key&) const = default;
  };
  struct NotificationKeyByTypeIndexRange {
    NotificationType Type;
    int StartIndex, EndIndex;
    auto operator<=>(const NotificationKeyByTypeIndexRange&) const = default;
  };
  struct TypeSum {
    Target target;
    std::vector<NotificationType> types;
  };
  void Notify(NotificationType type, int index);
  int Sum(NotificationType type, int startIndex, int endIndex) const;
  std::vector<int> IndexesOf(NotificationType type) const;

  std::map<Key, int> notiCache;
  std::map<Key, std::vector<Target>> subscribersEach;
  std::vector<TypeSum> subscribersTypeSum;
  std::map<NotificationKeyByTypeIndexRange, std::vector<Target>> subscribersTypeIndexRange;
};

}  // namespace Viza
