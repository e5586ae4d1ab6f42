#include "online/platform/platform_calls.h"

#include "engine/world.h"

namespace Viza {

void PlatformCalls::SetResponse(SimulatedResponse response) {
  m_response = response;
  if (response == SimulatedResponse::Wait) return;
  for (PendingCall& pending : std::exchange(m_pendingCalls, {})) End(std::move(pending));
}

PlatformCall PlatformCalls::Begin(std::function<void(bool)> onEnd) {
  PendingCall pending{{}, std::move(onEnd)};
  PlatformCall call = pending.call;
  if (m_response == SimulatedResponse::Wait)
    m_pendingCalls.push_back(std::move(pending));
  else
    End(std::move(pending));
  return call;
}

void PlatformCalls::End(PendingCall pending) const {
  const bool succeeded = m_response == SimulatedResponse::Succeed;
  World::Current().Post([pending = std::move(pending), succeeded] {
    *pending.call.m_state = succeeded ? PlatformCall::State::Succeeded : PlatformCall::State::Failed;
    if (pending.onEnd) pending.onEnd(succeeded);
  });
}

}  // namespace Viza
