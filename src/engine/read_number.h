#pragma once
#include <charconv>
#include <optional>
#include <string_view>

#include "engine/in_game.h"

namespace Engine {

/// The number that a text stands for; nothing when there is anything else in it.
template <class T>
std::optional<T> ReadNumber(std::string_view text) {
  T number{};
  const char* const end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, number);
  if (error != std::errc() || stop != end) return std::nullopt;
  return number;
}

}  // namespace Engine
