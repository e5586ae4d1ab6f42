#pragma once
#include <any>
#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/describe.h"

namespace Viza {

/// Events for the widgets of a scene. Some have an argument.
enum class EventSourceTypes {
  UpdatedClan,  // argument: the clan's data
  AddedClanMember,
  RemovedClanMember,  // argument: the member's `Entity.Id`
  LeftClan,
  AddSubscribers,     // argument: the user's id in the chat
  RemoveSubscribers,  // argument: the user's id in the chat
  UpdatedSubscribers,
  RemovedContents,  // argument: the id of a chat invitation that has ended
  CopiedDeck,
  EquippedEmoticon,
};
DESCRIBE_ENUM(EventSourceTypes, UpdatedClan, AddedClanMember, RemovedClanMember, LeftClan, AddSubscribers,
              RemoveSubscribers, UpdatedSubscribers, RemovedContents, CopiedDeck, EquippedEmoticon)

struct SceneEventSubscribeKey {
  EventSourceTypes SourceType;
  std::int64_t Key;
};

/// Sends events to the widgets of a scene. Each scene has its own bus.
class SceneEventBus {
 public:
  using Action = std::function<void()>;
  using ActionWithArg = std::function<void(const std::any&)>;

  SceneEventSubscribeKey Subscribe(EventSourceTypes sourceType, Action action);
  SceneEventSubscribeKey Subscribe(EventSourceTypes sourceType, ActionWithArg action);
  void Unsubscribe(const std::optional<SceneEventSubscribeKey>& subscribeKey);

  /// Sends an event. Without `arg`, only the handlers of type `Action` are called; with `arg`, only those of
  /// type `ActionWithArg`.
  void Input(EventSourceTypes sourceType) const;
  void Input(EventSourceTypes sourceType, const std::any& arg) const;

 private:
  struct Channel {
    std::vector<std::pair<std::int64_t, Action>> m_actions;
    std::vector<std::pair<std::int64_t, ActionWithArg>> m_actionWithArgs;
  };
  Channel& GetChannel(EventSourceTypes sourceType) {
    return m_channels[static_cast<std::size_t>(sourceType)];
  }
  const Channel& GetChannel(EventSourceTypes type) const {
    return m_channels[static_cast<std::size_t>(type)];
  }

  std::array<Channel, kValues<EventSourceTypes>.size()> m_channels;
};

}  // namespace Viza
