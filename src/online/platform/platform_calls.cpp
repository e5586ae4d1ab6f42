#include "online/platform/platform_calls.h"

#include "engine/world.h"

namespace Viza {

void KitCalls::SetAnswer(KitAnswer answer) {
  m_answer = answer;
  if (answer == KitAnswer::Wait) return;
  for (Open& open : std::exchange(m_waiting, {})) End(std::move(open));
}

KitCall KitCalls::Begin(std::function<void(bool)> onEnd) {
  Open open{{}, std::move(onEnd)};
  KitCall call = open.call;
  if (m_answer == KitAnswer::Wait)
    m_waiting.push_back(std::move(open));
  else
    End(std::move(open));
  return call;
}

void KitCalls::End(Open open) const {
  const bool succeeded = m_answer == KitAnswer::Succeed;
  World::Current().Post([open = std::move(open), succeeded] {
    *open.call.m_state = succeeded ? KitCall::State::Succeeded : KitCall::State::Failed;
    if (open.onEnd) open.onEnd(succeeded);
  });
}

}  // namespace Viza
