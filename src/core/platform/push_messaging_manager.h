#pragma once
#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "engine/describe.h"
#include "engine/event.h"
#include "engine/ordered_map.h"

namespace Viza {

/// The actions that a push message can trigger.
DEFINE_ENUM(PushAction, Transfer, BattleWithFriend, CoopWithFriend, Inbox)

/// Turns push messages into events. Until GetPushOpenAction is called, the latest message is kept instead.
class PushMessagingManager : public Referable {
 public:
  static PushMessagingManager& instance();  // the current world's instance

  /// Checks whether this device can receive messages. If not, MobileTracker::Event doesn't use the analytics
  /// service either.
  void Initialize();
  bool ValidApp() const { return m_canReceiveMessages; }

  /// The last registration token; empty if there is none.
  const std::string& initializeToken() const { return m_token; }
  void GetToken(std::function<void(const std::string&)> onToken);

  bool ValidPushAction() const { return m_pendingAction.has_value(); }
  /// Returns and removes the kept action, if there is one. From then on, messages raise their events at once.
  std::optional<std::pair<PushAction, std::string>> GetPushOpenAction();

  Event<> InboxReceived;
  Event<const std::string&> TransferReceived, BattleWithFriendReceived, CoopWithFriendReceived;

 private:
  void OnTokenReceived(const std::string& token);
  void CheckPushAction(const OrderedMap<std::string, std::string>& data);

  bool m_canReceiveMessages = false;
  bool m_isAppStarting = true;
  std::string m_token;
  std::optional<std::pair<PushAction, std::string>> m_pendingAction;
};

}  // namespace Viza
