#include "core/scenes/scene_event_bus.h"

namespace Viza {

SceneEventSubscribeKey SceneEventBus::Subscribe(EventSourceTypes sourceType, Action action) {
  GetChannel(sourceType).m_actions.emplace_back(++m_lastKey, std::move(action));
  return {sourceType, m_lastKey};
}
SceneEventSubscribeKey SceneEventBus::Subscribe(EventSourceTypes sourceType, ActionWithArg action) {
  GetChannel(sourceType).m_actionWithArgs.emplace_back(++m_lastKey, std::move(action));
  return {sourceType, m_lastKey};
}

void SceneEventBus::Unsubscribe(const std::optional<SceneEventSubscribeKey>& subscribeKey) {
  if (!subscribeKey) return;
  const auto isIt = [&](const auto& entry) { return entry.first == subscribeKey->Key; };
  Channel& channel = GetChannel(subscribeKey->SourceType);
  std::erase_if(channel.m_actions, isIt);
  std::erase_if(channel.m_actionWithArgs, isIt);
}

// Both functions named Input iterate over a copy, because a handler may subscribe and unsubscribe.
void SceneEventBus::Input(EventSourceTypes sourceType) const {
  for (const auto& [key, action] : std::vector(GetChannel(sourceType).m_actions))
    if (action) action();
}
void SceneEventBus::Input(EventSourceTypes sourceType, const std::any& arg) const {
  for (const auto& [key, action] : std::vector(GetChannel(sourceType).m_actionWithArgs))
    if (action) action(arg);
}

}  // namespace Viza
