#include "core/badges/ui_notification_manager.h"

#include <algorithm>
#include <climits>

namespace Viza {

static void AddOnce(std::vector<UINotificationManager::Target>& targets,
                    const UINotificationManager::Target& target) {
  if (std::find(targets.begin(), targets.end(), target) == targets.end()) targets.push_back(target);
}
static bool CanNotify(const UINotificationManager::Target& target) { return target && target->IsValid(); }

template <class Key>
static bool IsSubscribed(const std::map<Key, std::vector<UINotificationManager::Target>>& subscribers,
                         const Key& key, const UINotificationManager::Target& target) {
  const auto found = subscribers.find(key);
  return found != subscribers.end() && std::ranges::count(found->second, target) > 0;
}

void UINotificationManager::OnUnreadSupportMessages(int unread) {
  if (unread > 0) Publish(NotificationType::CustomerSupport, 0, unread);
}

void UINotificationManager::Publish(NotificationType type, int index, int count) {
  notiCache[{type, index}] = count;
  Notify(type, index);
}

std::vector<int> UINotificationManager::IndexesOf(NotificationType type) const {
  std::vector<int> indexes;
  for (const auto& [key, count] : notiCache)
    if (key.Type == type) indexes.push_back(key.Index);
  return indexes;
}

void UINotificationManager::Clear(NotificationType type) {
  for (const int index : IndexesOf(type)) ClearCache(type, index);
  std::erase_if(notiCache, [&](const auto& entry) { return entry.first.Type == type; });
}

void UINotificationManager::PublishAll(NotificationType type, const OrderedMap<int, bool>& isOn) {
  for (const int index : IndexesOf(type))
    if (!isOn.Contains(index)) ClearCache(type, index);
  for (const auto& [index, isIndexOn] : isOn) Publish(type, index, isIndexOn ? 1 : 0);
}

int UINotificationManager::Sum(NotificationType type, int startIndex, int endIndex) const {
  int sum = 0;
  for (auto at = notiCache.lower_bound({type, startIndex}); at != notiCache.end(); ++at) {
    if (at->first.Type != type || at->first.Index > endIndex) break;
    sum += at->second;
  }
  return sum;
}

int UINotificationManager::RequestCacheEach(NotificationType type, int index) const {
  return Sum(type, index, index);
}

int UINotificationManager::RequestCacheTypeSum(const Target& target) const {
  int sum = 0;
  for (const TypeSum& subscriber : subscribersTypeSum) {
    if (subscriber.target != target) continue;
    for (const NotificationType type : subscriber.types) sum += Sum(type, INT_MIN, INT_MAX);
  }
  return sum;
}

int UINotificationManager::RequestCacheTypeIndexRange(NotificationType type, int startIndex,
                                                      int endIndex) const {
  if (!subscribersTypeIndexRange.contains({type, startIndex, endIndex})) return 0;
  return Sum(type, startIndex, endIndex);
}

void UINotificationManager::SubscribeEach(NotificationType type, int index, const Target& target) {
  AddOnce(subscribersEach[{type, index}], target);
}

void UINotificationManager::SubscribeTypeSum(NotificationType type, const Target& target) {
  auto found = std::find_if(subscribersTypeSum.begin(), subscribersTypeSum.end(),
                            [&](const TypeSum& one) { return one.target == target; });
  if (found == subscribersTypeSum.end()) found = subscribersTypeSum.insert(found, {target, {}});
  if (std::find(found->types.begin(), found->types.end(), type) == found->types.end())
    found->types.push_back(type);
}

void UINotificationManager::SubscribeTypeIndexRange(NotificationType type, int startIndex, int endIndex,
                                                    const Target& target) {
  if (startIndex < 1 && endIndex < 1) return;
  AddOnce(subscribersTypeIndexRange[{type, startIndex, endIndex}], target);
}

void UINotificationManager::UnSubscribeAtTarget(const Target& target) {
  for (auto& [key, targets] : subscribersEach) std::erase(targets, target);
  std::erase_if(subscribersTypeSum, [&](const TypeSum& one) { return one.target == target; });
  for (auto& [key, targets] : subscribersTypeIndexRange) std::erase(targets, target);
}

void UINotificationManager::Reset() {
  notiCache.clear();
  subscribersEach.clear();
  subscribersTypeSum.clear();
  subscribersTypeIndexRange.clear();
}

/// Notifies the badges that show the count of this type and index, alone or in a sum. Iterates over copies,
/// because a badge may subscribe or unsubscribe others while it is notified.
void UINotificationManager::Notify(NotificationType type, int index) {
  const Key key{type, index};
  if (const auto each = subscribersEach.find(key); each != subscribersEach.end())
    for (const Target& target : std::vector(each->second))
      if (IsSubscribed(subscribersEach, key, target) && CanNotify(target))
        target->NoticeEach(type, index, RequestCacheEach(type, index));

  for (const TypeSum& one : std::vector(subscribersTypeSum)) {
    const bool covers = std::find(one.types.begin(), one.types.end(), type) != one.types.end();
    const bool isStillSubscribed = std::ranges::count(subscribersTypeSum, one.target, &TypeSum::target) > 0;
    if (covers && isStillSubscribed && CanNotify(one.target))
      one.target->NoticeTypeSum(one.types, RequestCacheTypeSum(one.target));
  }

  for (const auto& [range, targets] : std::map(subscribersTypeIndexRange)) {
    if (range.Type != type || range.StartIndex > index || range.EndIndex < index) continue;
    const int count = RequestCacheTypeIndexRange(type, range.StartIndex, range.EndIndex);
    for (const Target& target : targets)
      if (IsSubscribed(subscribersTypeIndexRange, range, target) && CanNotify(target))
        target->NoticeTypeIndexRange(type, range.StartIndex, range.EndIndex, count);
  }
}

}  // namespace Viza
