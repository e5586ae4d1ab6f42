#pragma once
#include <algorithm>
#include <array>
#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

// Describes the values of an enumeration, next to its definition: DESCRIBE_ENUM(Colour, Red, Green).
// Boost.Describe can do that too, but creates classes and functions for each value. Every file that includes
// the enumeration would have to compile them.
#define DESCRIBE_ENUM(E, ...)                   \
  constexpr auto DescribeValues(E*, auto use) { \
    using enum E;                               \
    return use(#__VA_ARGS__, __VA_ARGS__);      \
  }

// Defines and describes an enumeration whose values count from 0: DEFINE_ENUM(Colour, Red, Green).
#define DEFINE_ENUM(E, ...)     \
  enum class E { __VA_ARGS__ }; \
  DESCRIBE_ENUM(E, __VA_ARGS__)

// Declare and define the JSON type of an enumeration that a header declares without its values (`enum class
// E;`). Adding a value then recompiles few files. Put DECLARE_JSON_ENUM below that declaration. Put
// DEFINE_JSON_ENUM in a source file that includes the values. Both belong outside of namespaces.
#define DECLARE_JSON_ENUM(E)        \
  template <>                       \
  struct Engine::JsonTypeOf<E> {    \
    static const JsonEnumType type; \
  };
#define DEFINE_JSON_ENUM(E) \
  constinit const Engine::JsonEnumType Engine::JsonTypeOf<E>::type = Engine::JsonTypeOfEnum<E>::type;

namespace Engine {

class JsonEnumType;
template <class T>
struct JsonTypeOf;

template <class E>
struct EnumValue {
  E value;
  std::string_view name;
};

/// All values of a described enumeration with their names, in the order of the description.
template <class E>
inline constexpr auto kValues =
    DescribeValues(static_cast<E*>(nullptr), [](std::string_view names, auto... values) {
      std::array<EnumValue<E>, sizeof...(values)> all{{{values, {}}...}};
      for (EnumValue<E>& entry : all) {
        entry.name = names.substr(0, names.find(','));
        names.remove_prefix(std::min(names.size(), entry.name.size() + 1));
        if (entry.name.ends_with(' ')) entry.name.remove_suffix(1);  // the compiler leaves at most one space
        if (names.starts_with(' ')) names.remove_prefix(1);
      }
      return all;
    });

/// Returns the name of a value, or an empty one if the value isn't described.
template <class E>
constexpr std::string_view NameOf(E value) {
  for (const auto& entry : kValues<E>)
    if (entry.value == value) return entry.name;
  return {};
}

/// Returns the value with exactly this name, or nullopt.
template <class E>
constexpr std::optional<E> ValueOf(std::string_view name) {
  for (const auto& entry : kValues<E>)
    if (entry.name == name) return entry.value;
  return std::nullopt;
}

/// Returns the value with this name or this decimal number, or nullopt.
template <class E>
std::optional<E> ValueOfNameOrNumber(std::string_view text) {
  for (const auto& entry : kValues<E>)
    if (entry.name == text || std::to_string(static_cast<int>(entry.value)) == text) return entry.value;
  return std::nullopt;
}

}  // namespace Engine
