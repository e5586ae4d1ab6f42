#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/describe.h"
#include "engine/world.h"

namespace Viza {

/// A value of an analytics event: nothing, a flag, a number, a text, or an enumeration's value by its name.
struct EventValue
    : std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string> {
  using variant::variant;
  template <class E>
  requires std::is_enum_v<E> EventValue(E value) : variant(std::string(NameOf(value))) {}
};

/// In the order in which they are sent; a key may appear twice.
using EventParameters = std::vector<std::pair<std::string, EventValue>>;

/// What every event tells about the player. As it stands: nobody has signed in, and there is no record.
struct TrackedPlayer {
  std::optional<std::string> playFabId;
  std::optional<std::string> nickname = "";
  std::int32_t trophy = 0, winStreak = 0, coins = 0, diamonds = 0, ruby = 0, criticalDamage = 0;

  /// Set by whoever keeps the player's record; asked at each event.
  static inline const PerWorld<std::function<TrackedPlayer()>> read;
};

}  // namespace Viza
