#include "engine/unicode.h"

#include <fribidi.h>

#include <vector>

namespace Engine {

static constexpr char32_t kReplacementCharacter = 0xFFFD;

/// Removes the first character from `utf8` and returns it.
static char32_t PopCharacter(std::string_view& utf8) {
  static constexpr char32_t kMinCodePoints[] = {0, 0, 0x80, 0x800, 0x10000};
  const auto lead = static_cast<unsigned char>(utf8.front());
  const std::size_t length = lead < 0x80       ? 1
                             : lead >> 5 == 6  ? 2
                             : lead >> 4 == 14 ? 3
                             : lead >> 3 == 30 ? 4
                                               : 0;
  char32_t character = length == 1 ? lead : length ? lead & (0x7Fu >> length) : kReplacementCharacter;
  std::size_t read = 1;
  for (; read < length && read < utf8.size(); ++read) {
    const auto next = static_cast<unsigned char>(utf8[read]);
    if (next >> 6 != 2) break;
    character = character << 6 | (next & 0x3F);
  }
  utf8.remove_prefix(read);
  const bool isSurrogate = character >= 0xD800 && character < 0xE000;
  const bool isValid =
      read >= length && character >= kMinCodePoints[length] && character <= 0x10FFFF && !isSurrogate;
  return isValid ? character : kReplacementCharacter;
}

std::u32string DecodeUtf8(std::string_view utf8) {
  std::u32string result;
  result.reserve(utf8.size());
  while (!utf8.empty()) result += PopCharacter(utf8);
  return result;
}

bool BeginsRightToLeft(std::string_view utf8) {
  const std::u32string text = DecodeUtf8(utf8);
  const auto length = static_cast<FriBidiStrIndex>(text.size());
  std::vector<FriBidiCharType> types(text.size());
  fribidi_get_bidi_types(reinterpret_cast<const FriBidiChar*>(text.data()), length, types.data());
  return fribidi_get_par_direction(types.data(), length) == FRIBIDI_PAR_RTL;
}

bool IsInvisible(char32_t character) {
  const bool isNoncharacter = (character >= 0xFDD0 && character <= 0xFDEF) || (character & 0xFFFE) == 0xFFFE;
  return isNoncharacter || character < 0x20 || (character >= 0x7F && character < 0xA0) || character == 0xAD ||
         character == 0x61C || character == 0x115F || character == 0x1160 ||
         (character >= 0x200B && character <= 0x200F) || (character >= 0x2028 && character <= 0x202E) ||
         (character >= 0x2060 && character <= 0x206F) || character == 0x2800 || character == 0x3164 ||
         character == 0xFEFF || character == 0xFFA0 || character > 0xE0000;
}

std::string ToVisibleLine(std::string_view utf8) {
  std::string line;
  line.reserve(utf8.size());
  while (!utf8.empty()) {
    const std::string_view rest = utf8;
    const char32_t character = PopCharacter(utf8);
    if (character == kReplacementCharacter) {
      line += "\uFFFD";
    } else if (IsInvisible(character)) {
      line += ' ';
    } else {
      line += rest.substr(0, rest.size() - utf8.size());
    }
  }
  return line;
}

}  // namespace Engine
