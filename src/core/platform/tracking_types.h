#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/describe.h"

namespace Viza {

/// The value of a parameter of an analytics event. Enumeration values are sent by name.
struct EventValue
    : std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string> {
  using variant::variant;
  template <class E>
  requires std::is_enum_v<E>
  EventValue(E value) : variant(std::string(NameOf(value))) {}
};

using EventParameters = std::vector<std::pair<std::string, EventValue>>;

}  // namespace Viza
