#pragma once
#include <string>

#include "engine/event.h"
#include "engine/ordered_map.h"
#include "online/kits/kit_calls.h"

namespace Viza {

/// Answers to frequent questions, and letters to the people behind the game. Here the pages are our own, and
/// no letter waits.
class SupportDesk {
 public:
  using Facts = OrderedMap<std::string, std::string>;  // about the player
  enum class Kind { Home, Section, Article };
  struct Page {
    Kind kind = Kind::Home;
    std::string id;        // of the section or article
    std::string language;  // as in "zh-hant"
    Facts player;
  };

  static SupportDesk& Instance();  // of the current world

  void Open(Kind kind, std::string id, Facts player);
  /// The count follows as `unreadCounted`, in decimal; nothing when the desk cannot be reached.
  void RequestUnreadCount();

  /// A page is to be shown.
  Event<const Page&> opened;
  Event<const std::string&> unreadCounted;
  /// The same while the game runs, by a push message or by the desk itself.
  Event<const std::string&> notificationCounted, inAppNotificationCounted;

  /// Where the desk's push messages find this device.
  std::string pushToken;
  /// One of them has come: there is a letter more.
  void HandlePushNotification(const Facts& message);

  std::string language = "en";
  KitCalls calls;
};

}  // namespace Viza
