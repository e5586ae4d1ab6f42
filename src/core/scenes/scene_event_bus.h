#pragma once
#include <any>
#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/describe.h"

namespace Viza {

/// What the widgets of a scene tell each other.
enum class EventSourceTypes {
  UpdatedClan,  // argument: the clan's data
  AddedClanMember,
  RemovedClanMember,  // the user's id
  LeftClan,
  AddSubscribers,     // the user
  RemoveSubscribers,  // the user
  UpdatedSubscribers,
  RemovedContents,  // the content's id
  CopiedDeck,
  EquippedEmoticon,
};
DESCRIBE_ENUM(EventSourceTypes, UpdatedClan, AddedClanMember, RemovedClanMember, LeftClan, AddSubscribers,
              RemoveSubscribers, UpdatedSubscribers, RemovedContents, CopiedDeck, EquippedEmoticon)

/// Identifies one subscription.
struct SceneEventSubscribeKey {
  EventSourceTypes SourceType;
  std::int64_t Key;
};

/// Lets the widgets of one scene talk without knowing each other. Each scene has its own.
class SceneEventBus {
 public:
  using Action = std::function<void()>;
  using ActionWithArg = std::function<void(const std::any&)>;

  SceneEventSubscribeKey Subscribe(EventSourceTypes sourceType, Action action);
  SceneEventSubscribeKey Subscribe(EventSourceTypes sourceType, ActionWithArg action);
  void Unsubscribe(const std::optional<SceneEventSubscribeKey>& subscribeKey);

  /// Calls the handlers without an argument, or those that take one; who wants to reach both calls both.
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
  std::int64_t m_lastKey = 0;
};

}  // namespace Viza
