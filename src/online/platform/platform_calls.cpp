#include "online/platform/platform_calls.h"

#include "engine/world.h"

namespace Viza {

void PlatformCalls::SetResponse(SimulatedResponse response) {
  m_response = response;
  if (response == SimulatedResponse::Wait) return;
  for (PendingCall& open : std::exchange(m_pendingCalls, {})) End(std::move(open));
}

PlatformCall PlatformCalls::Begin(std::function<void(bool)> onEnd) {
  PendingCall open{{}, std::move(onEnd)};
  PlatformCall call = open.call;
  if (m_response == SimulatedResponse::Wait)
    m_pendingCalls.push_back(std::move(open));
  else
    End(std::move(open));
  return call;
}

void PlatformCalls::End(PendingCall open) const {
  const bool succeeded = m_response == SimulatedResponse::Succeed;
  World::Current().Post([open = std::move(open), succeeded] {
    *open.call.m_state = succeeded ? PlatformCall::State::Succeeded : PlatformCall::State::Failed;
    if (open.onEnd) open.onEnd(succeeded);
  });
}

}  // namespace Viza
