#include "texts/text_formats.h"

#include <cctype>

#include "engine/format.h"

namespace Viza {

std::string Texts::GetSizeTagged(std::string_view text, float scale) {
  const float percent = scale * 100;  // a float on purpose: 1.4 gives 140, but 139 with double precision
  return Format("<size={0}%>{1}</size>", static_cast<int>(percent), text);
}

std::string Texts::GetCommonInt(std::int32_t value, bool richText) {
  const std::string plain = ToText(value, "N0");
  if (!richText) return plain;
  std::string text;
  for (const char letter : plain) {
    if (letter == ',')
      text += "<size=70%>,<size=100%>";
    else
      text += letter;
  }
  return text;
}

std::string Texts::ToRoman(std::int32_t number) {
  static constexpr std::string_view kThousands[] = {"", "M", "MM", "MMM"};
  static constexpr std::string_view kHundreds[] = {"",  "C",  "CC",  "CCC",  "CD",
                                                   "D", "DC", "DCC", "DCCC", "CM"};
  static constexpr std::string_view kTens[] = {"", "X", "XX", "XXX", "XL", "L", "LX", "LXX", "LXXX", "XC"};
  static constexpr std::string_view kOnes[] = {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"};
  if (number < 1 || number > 3999) return {};
  return Format("{0}{1}{2}{3}", kThousands[number / 1000], kHundreds[number % 1000 / 100],
                kTens[number % 100 / 10], kOnes[number % 10]);
}

std::string Texts::SplitCamelCase(std::string_view name) {
  // Bytes of non-ASCII characters count as lower case, so that no character is split.
  const auto isLower = [](unsigned char letter) { return letter >= 0x80 || std::islower(letter); };
  std::string words;
  for (std::size_t i = 0; i < name.size(); ++i) {
    const bool canStartWord = i > 0 && !isLower(name[i]);
    const bool endsWord = canStartWord && isLower(name[i - 1]);
    const bool startsCapitalisedWord = canStartWord && i + 1 < name.size() && isLower(name[i + 1]);
    if (endsWord || startsCapitalisedWord) words += ' ';
    words += name[i];
  }
  return words;
}

std::string Texts::RemoveLineFeed(std::string_view text) {
  // Chinese and Japanese have no spaces between words. In UTF-8, their characters begin with these bytes.
  const auto isCjk = [](char first) { return first >= '\xE3' && first <= '\xE9'; };
  std::string line;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\n') {
      line += text[i];
    } else if (i + 1 == text.size() || !isCjk(text[i + 1])) {
      line += ' ';
    }
  }
  return line;
}

}  // namespace Viza
