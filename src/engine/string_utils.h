#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

// Changing or ignoring case only works for the letters A to Z.

constexpr char ToLower(char letter) {
  return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}

inline std::string ToLower(std::string_view text) {
  std::string lower(text);
  for (char& letter : lower) letter = ToLower(letter);
  return lower;
}

inline std::string ToUpper(std::string text) {
  for (char& letter : text)
    if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
  return text;
}

/// "SolarWind" becomes "solar_wind".
inline std::string ToSnakeCase(std::string_view name) {
  std::string words;
  for (const char letter : name) {
    if (ToLower(letter) != letter && !words.empty()) words += '_';
    words += ToLower(letter);
  }
  return words;
}

/// Whether two texts are equal if case is ignored.
constexpr bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](char x, char y) { return ToLower(x) == ToLower(y); });
}

constexpr std::string_view Trim(std::string_view text) {
  constexpr std::string_view kWhitespace = " \t\r\n";
  text.remove_prefix(std::min(text.find_first_not_of(kWhitespace), text.size()));
  return text.substr(0, text.find_last_not_of(kWhitespace) + 1);
}

/// Returns a hash that is the same on every machine. It must never change: the server and the members of a
/// room all derive the same numbers from the room's name.
constexpr std::int32_t HashOf(std::string_view text) {
  text = text.substr(0, text.find('\0'));
  std::uint32_t hashes[] = {5381, 5381};  // for the characters at even and at odd positions
  for (std::size_t i = 0; i < text.size(); ++i)
    hashes[i % 2] = hashes[i % 2] * 33 ^ static_cast<unsigned char>(text[i]);
  return static_cast<std::int32_t>(hashes[0] + hashes[1] * 1'566'083'941);
}

}  // namespace Engine
