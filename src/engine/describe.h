#pragma once
#include <array>
#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <string_view>

// Boost.Describe's own enumeration macro stops at 52 names. This one takes 340 and yields the same
// descriptors: DESCRIBE_ENUM(Colour, Red, Green) beside the enumeration.
#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(__VA_ARGS__))))
#define ENGINE_EXPAND4(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
#define ENGINE_EACH(M, E, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH_ONE(M, E, __VA_ARGS__)))
#define ENGINE_EACH_ONE(M, E, first, ...) \
  M(E, first) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(M, E, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_ONE

#define DESCRIBE_ENUM(E, ...)                                                                          \
  [[maybe_unused]] BOOST_DESCRIBE_ENUM_BEGIN(E) ENGINE_EACH(BOOST_DESCRIBE_ENUM_ENTRY, E, __VA_ARGS__) \
      BOOST_DESCRIBE_ENUM_END(E)

// Declares and describes an enumeration whose values count from 0: DEFINE_ENUM(Colour, Red, Green).
#define DEFINE_ENUM(E, ...)     \
  enum class E { __VA_ARGS__ }; \
  DESCRIBE_ENUM(E, __VA_ARGS__)

namespace Engine {

template <class E>
struct EnumValue {
  E value;
  std::string_view name;
};

/// All values of a described enumeration with their names, in the order of the description.
template <class E>
inline constexpr auto kValues = []<template <class...> class List, class... D>(List<D...>) {
  return std::array<EnumValue<E>, sizeof...(D)>{{{D::value, D::name}...}};
}(boost::describe::describe_enumerators<E>{});

/// The name of a value; empty for a number without one.
template <class E>
constexpr std::string_view NameOf(E value) {
  for (const auto& entry : kValues<E>)
    if (entry.value == value) return entry.name;
  return {};
}

/// The value of a name, in exactly this spelling.
template <class E>
constexpr std::optional<E> ValueOf(std::string_view name) {
  for (const auto& entry : kValues<E>)
    if (entry.name == name) return entry.value;
  return std::nullopt;
}

/// The same, also for a decimal number that stands for a value.
template <class E>
std::optional<E> ValueOfNameOrNumber(std::string_view text) {
  for (const auto& entry : kValues<E>)
    if (entry.name == text || std::to_string(static_cast<int>(entry.value)) == text) return entry.value;
  return std::nullopt;
}

}  // namespace Engine
