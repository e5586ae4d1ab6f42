#include "online/platform/push_service.h"

#include "engine/device/application.h"
#include "engine/device/crypto.h"
#include "engine/device/encoding.h"
#include "engine/device/screen.h"
#include "engine/world.h"

namespace Viza {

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
    const std::uint32_t number = ShowNotification(reminder.title, reminder.text);
    if (number == 0) continue;  // the reminder couldn't be shown
    m_shownNotificationIds.push_back(number);
    notificationShown.Raise(static_cast<int>(number));
  }
}

void PushService::CancelShownNotifications() {
  for (const std::uint32_t number : std::exchange(m_shownNotificationIds, {})) WithdrawNotification(number);
}

void PushService::OnMessageArrived(Data data) {
  World::Current().Post([this, data = std::move(data)] { messageReceived.Raise(data); });
}

}  // namespace Viza
