#pragma once
#include <string>

#include "engine/event.h"
#include "engine/ordered_map.h"
#include "online/platform/platform_calls.h"

namespace Viza {

/// Opens help pages, and reports the number of unread messages from the support. In this implementation, the
/// pages are part of the game.
class SupportDesk {
 public:
  using Facts = OrderedMap<std::string, std::string>;
  enum class Kind { Home, Section, Article };
  struct Page {
    Kind kind = Kind::Home;
    std::string id;        // id of the section or article
    std::string language;  // such as "zh-hant"
    Facts player;
  };

  static SupportDesk& Instance();  // the current World's instance

  void Open(Kind kind, std::string id, Facts player);
  /// Raises `unreadCounted` with the number of unread messages, as decimal text. This implementation always
  /// reports 0. Does nothing if the support desk can't be reached.
  void RequestUnreadCount();

  /// Raised when a page has to be shown.
  Event<const Page&> opened;
  Event<const std::string&> unreadCounted;
  /// `notificationCounted` is raised by HandlePushNotification, with the number of unread messages. This
  /// implementation never raises `inAppNotificationCounted`.
  Event<const std::string&> notificationCounted, inAppNotificationCounted;

  /// The address of this device for push messages of the support desk.
  std::string pushToken;
  /// Must be called when a push message of the support desk has arrived.
  void HandlePushNotification(const Facts& message);

  std::string language = "en";
  KitCalls calls;
};

}  // namespace Viza
