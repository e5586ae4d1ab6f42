#include "core/scenes/scene_event_bus.h"

#include "engine/world.h"

namespace Viza {

// Shared by all buses, so that a key of one scene's bus is unknown to the others.
static PerWorld<std::int64_t> s_lastKey = 0;

SceneEventSubscribeKey SceneEventBus::Subscribe(EventSourceTypes sourceType, Action action) {
  GetChannel(sourceType).m_actions.emplace_back(++s_lastKey, std::move(action));
  return {sourceType, *s_lastKey};
}
SceneEventSubscribeKey SceneEventBus::Subscribe(EventSourceTypes sourceType, ActionWithArg action) {
  GetChannel(sourceType).m_actionWithArgs.emplace_back(++s_lastKey, std::move(action));
  return {sourceType, *s_lastKey};
}

void SceneEventBus::Unsubscribe(const std::optional<SceneEventSubscribeKey>& subscribeKey) {
  if (!subscribeKey) return;
  const auto hasKey = [&](const auto& entry) { return entry.first == subscribeKey->Key; };
  Channel& channel = GetChannel(subscribeKey->SourceType);
  std::erase_if(channel.m_actions, hasKey);
  std::erase_if(channel.m_actionWithArgs, hasKey);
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
