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
  using KeyValues = OrderedMap<std::string, std::string>;
  enum class Kind { Home, Section, Article };
  struct Page {
    Kind kind = Kind::Home;
    std::string id;        // id of the section or article
    std::string language;  // such as "zh-hant"
    KeyValues player;
  };

  static SupportDesk& Instance();  // the current World's instance

  void Open(Kind kind, std::string id, KeyValues player);
  /// Raises `unreadCountReceived` with the number of unread messages, as decimal text. This implementation
  /// always reports 0. Does nothing if the support desk can't be reached.
  void RequestUnreadCount();

  /// Raised when a page has to be shown.
  Event<const Page&> opened;
  Event<const std::string&> unreadCountReceived;
  /// `unreadCountPushed` is raised by HandlePushNotification, with the number of unread messages.
  /// This implementation never raises `inAppNotificationCountReceived`.
  Event<const std::string&> unreadCountPushed, inAppNotificationCountReceived;

  /// The address of this device for push messages of the support desk.
  std::string pushToken;
  /// Must be called when a push message of the support desk has arrived.
  void HandlePushNotification(const KeyValues& message);

  std::string language = "en";
  PlatformCalls calls;
};

}  // namespace Viza
