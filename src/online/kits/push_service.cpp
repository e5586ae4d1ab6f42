/*
 * Answers questions about push messages through `calls`, so results arrive on a later frame, and
 * hands received messages to the listeners through the current world's queue. The token is a hash
 * of the device's id, so it stays the same as long as the id does.
 */
#include "online/kits/push_service.h"

#include "engine/device/application.h"
#include "engine/device/crypto.h"
#include "engine/device/encoding.h"
#include "engine/world.h"

namespace Viza {

/// Made from the device's id, which it must not tell.
static std::string Token() { return ToBase64(Crypto::Sha512("push " + Application::current->deviceId)); }

PushService& PushService::Instance() {
  static const PerWorld<PushService> service;
  return service;
}

void PushService::Check(std::function<void(bool, const std::string&)> onEnd) {
  calls.Begin([this, onEnd = std::move(onEnd)](bool succeeded) {
    // `onEnd` must not be empty. It hears the status before the listeners get the token.
    onEnd(succeeded, succeeded ? "Available" : "UnavailableOther");
    if (succeeded) tokenReceived.Raise(Token());
  });
}

void PushService::RequestToken(std::function<void(const std::string&)> onEnd) {
  calls.Begin([onEnd = std::move(onEnd)](bool succeeded) { onEnd(succeeded ? Token() : ""); });
}

void PushService::Receive(Data data) {
  World::Current().Post([this, data = std::move(data)] { messageReceived.Raise(data); });
}

}  // namespace Viza
