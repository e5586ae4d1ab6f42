#pragma once
#include <compare>
#include <map>
#include <vector>

#include "core/badges/notification_type.h"
#include "engine/event.h"
#include "engine/ordered_map.h"
#include "engine/ref.h"

namespace Viza {

/// A badge widget. It is notified of the new total when a count that it covers is published.
class INotificationTarget {
 public:
  virtual bool IsValid() const = 0;
  virtual void NoticeEach(NotificationType type, int index, int count) = 0;
  virtual void NoticeTypeSum(const std::vector<NotificationType>& types, int count) = 0;
  virtual void NoticeTypeIndexRange(NotificationType type, int startIndex, int endIndex, int count) = 0;

 protected:
  ~INotificationTarget() = default;
};

/// Stores the counts that red badges show, and notifies the badges when a count is published.
class UINotificationManager {
 public:
  using Target = Ref<INotificationTarget>;

  /// Publishes the number of unread messages from the support desk. 0 is ignored, so the badge stays until it
  /// is cleared.
  void OnUnreadSupportMessages(int unread);

  void Publish(NotificationType type, int index, int count);
  void ClearCache(NotificationType type, int index) { Publish(type, index, 0); }
  void Clear(NotificationType type);
  /// Publishes 1 or 0 for each index in `isOn`, and 0 for the type's other indexes.
  void PublishAll(NotificationType type, const OrderedMap<int, bool>& isOn);

  int RequestCacheEach(NotificationType type, int index) const;
  int RequestCacheTypeSum(const Target& target) const;
  /// Returns the sum of the type's counts for the indexes from `startIndex` to `endIndex`, both included.
  /// Returns 0 for a range to which no badge has subscribed.
  int RequestCacheTypeIndexRange(NotificationType type, int startIndex, int endIndex) const;

  void SubscribeEach(NotificationType type, int index, const Target& target);
  void SubscribeTypeSum(NotificationType type, const Target& target);
  void SubscribeTypeIndexRange(NotificationType type, int startIndex, int endIndex, const Target& target);
  void UnSubscribeAtTarget(const Target& target);
  void Reset();

  /// Raised when the deck page has to update the badges of the player's towers.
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

  std::map<Key, int> notiCache;  // the published counts, which are stored only here
  std::map<Key, std::vector<Target>> subscribersEach;
  std::vector<TypeSum> subscribersTypeSum;
  std::map<NotificationKeyByTypeIndexRange, std::vector<Target>> subscribersTypeIndexRange;
};

}  // namespace Viza
