#pragma once
#include <gtest/gtest.h>

#include "engine/describe.h"

namespace Engine {

/// A failing test names the values of enumerations.
template <class E>
requires requires {
  DescribeValues(static_cast<E*>(nullptr), [](auto...) {});
}
void PrintTo(const E& value, std::ostream* out) {
  const std::string_view name = NameOf(value);
  name.empty() ? *out << static_cast<std::int64_t>(value) : *out << name;
}

}  // namespace Engine

namespace Viza {
using Engine::PrintTo;  // where the test looks for it
}
