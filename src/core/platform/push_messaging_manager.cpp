/*
 * Registers the device for push messages and turns their data into events. Tokens and messages are
 * subscribed to only after the registration has reported the device as available. Until
 * GetPushOpenAction is called, an action is kept instead of raised.
 */
#include "core/platform/push_messaging_manager.h"

#include "engine/log.h"
#include "engine/world.h"
#include "online/platform/push_service.h"

namespace Viza {

PushMessagingManager& PushMessagingManager::instance() {
  static const PerWorld<PushMessagingManager> manager;
  return manager;
}

void PushMessagingManager::Initialize() {
  // The callback uses `this`, so the manager must still exist when the registration finishes.
  PushService::Instance().RegisterDevice([this](bool available, const std::string& status) {
    if (!available) return LogError("Could not resolve all push messaging dependencies: " + status);
    Log("Push messaging is valid");
    // From here on ValidApp is true, and MobileTracker::Event sends to the analytics service too.
    m_canReceiveMessages = true;
    PushService::Instance().tokenReceived.Add(this, &PushMessagingManager::OnTokenReceived);
    PushService::Instance().messageReceived.Add(this, &PushMessagingManager::CheckPushAction);
  });
}

void PushMessagingManager::OnTokenReceived(const std::string& token) {
  // Logs only the start of the token, because the token is the device's private address for push messages.
  Log("Received Registration Token: " + token.substr(0, 4) + "...");
  m_token = token;
}

void PushMessagingManager::GetToken(std::function<void(const std::string&)> onToken) {
  PushService::Instance().RequestToken(std::move(onToken));
}

void PushMessagingManager::CheckPushAction(const OrderedMap<std::string, std::string>& data) {
  for (const auto& [key, value] : data) {
    // The key names the action and the value is its argument. Other keys are skipped, so a message
    // may carry further data.
    const auto action = ValueOfNameOrNumber<PushAction>(key);
    if (!action) continue;
    if (m_isAppStarting) {
      // There is room for one action, so the last one replaces those before it, even within one
      // message.
      m_pendingAction.emplace(*action, value);
      continue;
    }
    switch (*action) {
      case PushAction::Transfer:
        TransferReceived.Raise(value);
        break;
      case PushAction::BattleWithFriend:
        BattleWithFriendReceived.Raise(value);
        break;
      case PushAction::CoopWithFriend:
        CoopWithFriendReceived.Raise(value);
        break;
      case PushAction::Inbox:
        InboxReceived.Raise();
        break;
    }
  }
}

std::optional<std::pair<PushAction, std::string>> PushMessagingManager::GetPushOpenAction() {
  m_isAppStarting = false;
  // Empties the optional as well, so a second call doesn't return the same action again.
  return std::exchange(m_pendingAction, std::nullopt);
}

}  // namespace Viza
