#pragma once
#include <gtest/gtest.h>

#include "engine/describe.h"

namespace Engine {

/// Makes failing tests print the names of enumeration values.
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
using Engine::PrintTo;  // GoogleTest looks for PrintTo in the namespace of the printed type
}
