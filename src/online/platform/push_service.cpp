#include "online/platform/push_service.h"

#include <sstream>

#include "engine/device/application.h"
#include "engine/device/crypto.h"
#include "engine/device/encoding.h"
#include "engine/device/preferences.h"
#include "engine/device/screen.h"
#include "engine/world.h"

namespace Viza {

// The preference with the ids of the displayed reminders, one per line
static constexpr std::string_view kShownNotificationsKey = "ShownNotifications";

/// The device's address for push messages. It is derived from the device's id, without revealing it.
static std::string DeviceToken() {
  return ToBase64(Crypto::Sha512("push " + Application::current->deviceId));
}

PushService& PushService::Instance() {
  static const PerWorld<PushService> service;
  return service;
}

void PushService::RegisterDevice(std::function<void(bool, const std::string&)> onEnd) {
  calls.Begin([this, onEnd = std::move(onEnd)](bool succeeded) {
    onEnd(succeeded, succeeded ? "Available" : "UnavailableOther");
    if (succeeded) tokenReceived.Raise(DeviceToken());
  });
}

void PushService::RequestToken(std::function<void(const std::string&)> onEnd) {
  calls.Begin([onEnd = std::move(onEnd)](bool succeeded) { onEnd(succeeded ? DeviceToken() : ""); });
}

void PushService::ScheduleNotification(std::string title, std::string text, std::chrono::minutes delay) {
  m_scheduledNotifications.push_back(
      {std::move(title), std::move(text), std::chrono::system_clock::now() + delay});
}

void PushService::ShowDueNotifications(Time now) {
  std::vector<ScheduledNotification> due;
  std::erase_if(m_scheduledNotifications, [&](ScheduledNotification& reminder) {
    if (reminder.dueAt > now) return false;
    due.push_back(std::move(reminder));
    return true;
  });
  for (const ScheduledNotification& reminder : due) {
    const std::string id = ShowNotification(reminder.title, reminder.text);
    if (id.empty()) continue;  // the reminder couldn't be shown
    Preferences::SetText(kShownNotificationsKey, Preferences::GetText(kShownNotificationsKey) + id + '\n');
    Preferences::Save();  // a minimised game runs no frames, so it would only save when it ends
    notificationShown.Raise(id);
  }
}

void PushService::CancelShownNotifications() {
  std::istringstream ids(Preferences::GetText(kShownNotificationsKey));
  for (std::string id; std::getline(ids, id);) WithdrawNotification(id);
  Preferences::Delete(kShownNotificationsKey);
}

void PushService::OnMessageArrived(Data data) {
  World::Current().Post([this, data = std::move(data)] { messageReceived.Raise(data); });
}

}  // namespace Viza
