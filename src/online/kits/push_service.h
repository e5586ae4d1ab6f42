#pragma once
#include <chrono>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/event.h"
#include "engine/ordered_map.h"
#include "online/kits/kit_calls.h"

namespace Viza {

/// Messages that reach the player's device when the game is closed, and reminders that the game leaves
/// there. Here they come from the services on this machine.
class PushService {
 public:
  using Data = OrderedMap<std::string, std::string>;
  struct Channel {
    std::string id, name, description;
    int importance;
  };

  static PushService& Instance();  // of the current world

  /// Whether the device can receive messages at all; the status says why not. When it can, a token follows.
  void Check(std::function<void(bool available, const std::string& status)> onEnd);
  /// Where messages for this device go to; empty when there is none.
  void RequestToken(std::function<void(const std::string&)> onEnd);
  /// A message for this device.
  void Receive(Data data);

  void RegisterChannel(Channel newChannel) { channel = std::move(newChannel); }

  // Reminders that the game leaves while nobody looks. They end with the program: nothing stays behind it.
  using Time = std::chrono::system_clock::time_point;
  void ScheduleNotification(std::string title, std::string text, std::chrono::minutes delay);
  void CancelScheduledNotifications() { m_scheduled.clear(); }
  void CancelShownNotifications();
  /// To be called now and then while the game rests.
  void ShowDueNotifications(Time now = std::chrono::system_clock::now());

  Event<const std::string&> tokenReceived;
  Event<const Data&> messageReceived;
  Event<int> notificationReceived;  // its id, while the game runs

  KitCalls calls;
  Channel channel;

 private:
  struct Scheduled {
    std::string title, text;
    Time due;
  };
  std::vector<Scheduled> m_scheduled;
  std::vector<std::uint32_t> m_shown;  // their numbers
};

}  // namespace Viza
