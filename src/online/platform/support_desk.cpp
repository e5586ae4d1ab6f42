#include "online/platform/support_desk.h"

#include "engine/world.h"

namespace Viza {

SupportDesk& SupportDesk::Instance() {
  static const PerWorld<SupportDesk> desk;
  return desk;
}

void SupportDesk::Open(Kind kind, std::string id, KeyValues player) {
  calls.Begin([this, page = Page{kind, std::move(id), language, std::move(player)}](bool succeeded) {
    if (succeeded) opened.Raise(page);
  });
}

void SupportDesk::HandlePushNotification(const KeyValues& message) {
  const std::string* unread = message.Find("unread");
  unreadCountPushed.Raise(unread ? *unread : "1");
}

void SupportDesk::RequestUnreadCount() {
  calls.Begin([this](bool succeeded) {
    if (succeeded) unreadCountReceived.Raise("0");
  });
}

}  // namespace Viza
