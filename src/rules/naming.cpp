#include "rules/naming.h"

#include <algorithm>
#include <array>

#include "engine/format.h"
#include "engine/log.h"
#include "engine/unicode.h"
#include "rules/constants/lobby.h"
#include "rules/random_number_gen.h"

namespace Viza::Naming {

static constexpr std::array<std::string_view, 17> GreekNames{
    "Zeus",   "Hera",    "Poseidon", "Cronos", "Aphrodite", "Hades",      "Hephaistos", "Demeter", "Apollo",
    "Athena", "Artemis", "Ares",     "Hermes", "Dionysus",  "Persephone", "Eros",       "Gaia"};
static constexpr std::array<std::string_view, 17> RomanNames{
    "Jupiter", "Juno",  "Neptune", "Saturn",  "Venus",   "Pluto",      "Vulcan", "Ceres", "Apollo",
    "Minerva", "Diana", "Mars",    "Mercury", "Bacchus", "Proserpine", "Cupid",  "Gaea"};

static bool IsSpace(char32_t character) {
  return character == ' ' || (character >= 0x09 && character <= 0x0D) || character == 0x85 ||
         character == 0xA0 || character == 0x1680 || (character >= 0x2000 && character <= 0x200A) ||
         character == 0x2028 || character == 0x2029 || character == 0x202F || character == 0x205F ||
         character == 0x3000;
}

int GetLength(std::string_view input) {
  int length = 0;
  for (const char32_t character : DecodeUtf8(input)) {
    const int units = character > 0xFFFF ? 2 : 1;  // characters beyond U+FFFF need two UTF-16 units
    length += character > 127 ? 2 * units : units;
  }
  return length;
}

bool IsProperLength(std::string_view input) {
  const int length = GetLength(input);
  return length >= LengthMin && length <= LengthMax;
}

/// Whether words are separated by one space, without a space at the start.
static bool HasSingleSpaces(const std::u32string& text) {
  bool wasSpace = true;
  for (const char32_t character : text) {
    const bool isSpace = IsSpace(character);
    if (isSpace && wasSpace) return false;
    wasSpace = isSpace;
  }
  return true;
}

bool ValidateClanName(std::string_view input) {
  const std::u32string text = DecodeUtf8(input);
  return !text.empty() && text.size() <= std::size_t{Constants::ClanNameCharacterLimit} &&
         HasSingleSpaces(text) && !IsSpace(text.back()) && std::ranges::none_of(text, IsInvisible);
}

bool ValidateNickName(std::string_view input) {
  const std::u32string text = DecodeUtf8(input);
  const bool isValid =
      GetLength(input) <= LengthMax && HasSingleSpaces(text) && std::ranges::none_of(text, IsInvisible);
  Log(Format("ValidateNickName {0} {1}", isValid, isValid ? input : ""));
  return isValid;
}

std::string AutoGenerate() {
  const auto& names = RandomNumberGen::Next(2) != 0 ? RomanNames : GreekNames;
  return std::string(names[static_cast<std::size_t>(RandomNumberGen::Next(names.size()))]);
}

}  // namespace Viza::Naming
