#pragma once
#include <algorithm>
#include <string>
#include <string_view>

namespace Engine {

// For names, ids and numbers, whose letters are plain ones. Those of other scripts stay as they are.

constexpr char ToLower(char letter) {
  return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}

inline std::string ToLower(std::string_view text) {
  std::string lower(text);
  for (char& letter : lower) letter = ToLower(letter);
  return lower;
}

/// "SolarWind" is "solar_wind".
inline std::string SnakeCase(std::string_view name) {
  std::string words;
  for (const char letter : name) {
    if (ToLower(letter) != letter && !words.empty()) words += '_';
    words += ToLower(letter);
  }
  return words;
}

/// Whether two texts differ at most in small and capital letters.
constexpr bool HaveSameLetters(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](char x, char y) { return ToLower(x) == ToLower(y); });
}

/// The text without the blanks and line ends around it.
constexpr std::string_view Trim(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n";
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  return text.substr(0, text.find_last_not_of(kBlanks) + 1);
}

}  // namespace Engine
