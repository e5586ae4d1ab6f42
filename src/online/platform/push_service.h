#pragma once
#include <chrono>
#include <functional>
#include <string>
#include <vector>

#include "engine/event.h"
#include "engine/ordered_map.h"
#include "online/platform/platform_calls.h"

namespace Viza {

/// Push messages for the player's device, and reminders that the game schedules there. This implementation
/// gets the messages through the connection to the room service.
class PushService {
 public:
  using Data = OrderedMap<std::string, std::string>;
  struct Channel {
    std::string id, name, description;
    int importance;
  };

  static PushService& Instance();  // the current World's instance

  /// Registers the device for messages. If it can't receive any, `status` contains the reason. If it can,
  /// `tokenReceived` is raised afterwards.
  void RegisterDevice(std::function<void(bool available, const std::string& status)> onEnd);
  /// Requests the device's address for push messages. It is empty if there is none.
  void RequestToken(std::function<void(const std::string&)> onEnd);
  /// Must be called when a message for this device has arrived. Raises `messageReceived` later.
  void OnMessageArrived(Data data);

  void RegisterChannel(Channel newChannel) { channel = std::move(newChannel); }

  // Reminders that are shown while the game is in the background. Scheduled ones are lost when the program
  // ends.
  using Time = std::chrono::system_clock::time_point;
  void ScheduleNotification(std::string title, std::string text, std::chrono::minutes delay);
  void CancelScheduledNotifications() { m_scheduledNotifications.clear(); }
  /// Withdraws the reminders that are still displayed, also those of earlier runs.
  void CancelShownNotifications();
  /// Must be called regularly while the game is in the background.
  void ShowDueNotifications(Time now = std::chrono::system_clock::now());

  Event<const std::string&> tokenReceived;
  Event<const Data&> messageReceived;
  Event<const std::string&> notificationShown;  // a reminder was shown; the value is the notification's id

  PlatformCalls calls;
  Channel channel;

 private:
  struct ScheduledNotification {
    std::string title, text;
    Time dueAt;
  };
  std::vector<ScheduledNotification> m_scheduledNotifications;
};

}  // namespace Viza
