#include "widgets/badges/red_badge.h"

#include <sstream>

#include "core/app_service.h"
#include "core/objects/engine_extensions.h"
#include "engine/log.h"

namespace Viza {

REGISTER_COMPONENT(RedBadge);

NotificationTypes NotificationTypes::FromText(std::string_view names) {
  NotificationTypes types;
  std::istringstream stream{std::string(names)};
  for (std::string name; stream >> name;) types.push_back(Engine::FromText<NotificationType>(name));
  return types;
}

void RedBadge::Init(RedBadgeType type, RedBadgeCountType countType, NotificationTypes types) {
  if (std::exchange(isInit, true)) return;
  badgeType = type;
  badgeCountType = countType;
  notiTypes = std::move(types);
  Show(0);
}

void RedBadge::SetIndex(int newIndex) {
  index = newIndex;
  if (index < 0) return;
  ReSubscribe();
  Refresh();
}

void RedBadge::SetIndexRange(int start, int end) {
  startIndex = start;
  endIndex = end;
  if (start < 0 || end < 0) return;
  ReSubscribe();
  Refresh();
}

void RedBadge::ReSubscribe() {
  UnSubscribe();
  Subscribe();
}

void RedBadge::Subscribe() {
  UINotificationManager& counts = AppService::UINotification();
  for (const NotificationType type : notiTypes) {
    if (badgeCountType == RedBadgeCountType::TypeSum) counts.SubscribeTypeSum(type, this);
    if (badgeCountType == RedBadgeCountType::Each) counts.SubscribeEach(type, index, this);
    if (badgeCountType == RedBadgeCountType::TypeIndexRange)
      counts.SubscribeTypeIndexRange(type, startIndex, endIndex, this);
  }
}

void RedBadge::UnSubscribe() {  // AppService may have been destroyed at the end of the program
  if (!notiTypes.empty() && AppService::IsValueCreated())
    AppService::UINotification().UnSubscribeAtTarget(this);
}

int RedBadge::Count() const {
  const UINotificationManager& counts = AppService::UINotification();
  if (badgeCountType == RedBadgeCountType::TypeSum)
    return counts.RequestCacheTypeSum(const_cast<RedBadge*>(this));
  int sum = 0;
  for (const NotificationType type : notiTypes)
    sum += badgeCountType == RedBadgeCountType::Each
               ? counts.RequestCacheEach(type, index)
               : counts.RequestCacheTypeIndexRange(type, startIndex, endIndex);
  return sum;
}

void RedBadge::Refresh() {
  if (isInit && !notiTypes.empty()) Show(Count());
}

// ---- Events of UINotificationManager. A badge with several types shows the sum of their counts, not only
// the count that has changed.

static bool LogIfMismatch(bool isMismatch, const char* what) {
  if (isMismatch) LogError(std::string("@@@ RedBadge.") + what + " is different");
  return isMismatch;
}

void RedBadge::NoticeEach(NotificationType, int changedIndex, int) {
  if (changedIndex < 0 || !isInit || LogIfMismatch(changedIndex != index, "NoticeEach - ERROR1 -> index") ||
      LogIfMismatch(badgeCountType != RedBadgeCountType::Each, "NoticeEach - ERROR2 -> badgeCountType"))
    return;
  Refresh();
}

void RedBadge::NoticeTypeSum(const std::vector<NotificationType>&, int count) {
  if (!isInit ||
      LogIfMismatch(badgeCountType != RedBadgeCountType::TypeSum, "NoticeTypeSum - ERROR -> badgeCountType"))
    return;
  Show(count);
}

void RedBadge::NoticeTypeIndexRange(NotificationType, int start, int end, int) {
  const bool isRange = badgeCountType == RedBadgeCountType::TypeIndexRange;
  if (!isInit || LogIfMismatch(!isRange, "NoticeTypeIndexRange - ERROR -> badgeCountType") ||
      LogIfMismatch(start != startIndex, "NoticeTypeIndexRange - ERROR -> startIndex") ||
      LogIfMismatch(end != endIndex, "NoticeTypeIndexRange - ERROR -> endIndex"))
    return;
  Refresh();
}

void RedBadge::Show(int count) {
  const bool isShown = count > 0;
  const bool hasText = badgeType == RedBadgeType::RedDotNumber || badgeType == RedBadgeType::RedDotNew;
  EngineExtensions::SetActiveSafetly(circleDot, isShown && badgeType == RedBadgeType::RedDotOnly);
  EngineExtensions::SetActiveSafetly(squareDot, isShown && hasText);
  if (!label) return;
  std::string text;
  if (isShown && hasText) text = badgeType == RedBadgeType::RedDotNew ? "New" : std::to_string(count);
  label->text = text;
}

// ---- Lifetime

void RedBadge::OnCreated() {
  SceneObject& dots = Instantiate("widgets/RedBadge", &Object());
  circleDot = dots.Find("Circle");
  squareDot = dots.Find("Square");
  label = squareDot->GetHereOrBelow<Label>(true);
  Show(0);
}

void RedBadge::OnEnabled() {
  if (notiTypes.empty()) return Show(0);
  Init(badgeType, badgeCountType, notiTypes);
  ReSubscribe();
  Refresh();
}

void RedBadge::OnDestroyed() {
  UnSubscribe();
  isInit = false;
}

}  // namespace Viza
