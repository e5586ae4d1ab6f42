#pragma once
#include <charconv>
#include <optional>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

/// Converts a text to a number. Returns nullopt unless the whole text is a number that fits into T.
template <class T>
std::optional<T> ReadNumber(std::string_view text) {
  T number{};
  const char* const end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, number);
  if (error != std::errc() || stop != end) return std::nullopt;
  return number;
}

}  // namespace Engine
