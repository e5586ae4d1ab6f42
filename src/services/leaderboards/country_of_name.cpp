#include "services/leaderboards/country_of_name.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <span>

#include "engine/unicode.h"

namespace Viza {

namespace {

using Code = std::string_view;

constexpr std::array<Code, 1> kJapanese{"jp"}, kKorean{"kr"};
constexpr std::array<Code, 4> kChinese{"cn", "cn", "tw", "hk"};
constexpr std::array<Code, 2> kGreek{"gr", "cy"};
constexpr std::array<Code, 5> kCyrillic{"ru", "ua", "bg", "rs", "kz"};
constexpr std::array<Code, 32> kLatin{"us", "gb", "de", "fr", "es", "br", "it", "pl", "nl", "se", "ca",
                                      "au", "mx", "ar", "pt", "tr", "vn", "id", "ph", "cz", "ro", "hu",
                                      "no", "dk", "fi", "be", "ch", "at", "cl", "co", "ng", "za"};

/// The characters of a script, and the countries that use it. In `kScripts`, Japanese comes before Chinese,
/// because Japanese names can contain Chinese characters.
struct Script {
  char32_t first, last;
  std::span<const Code> countries;
};
constexpr Script kScripts[] = {{0x3040, 0x30FF, kJapanese}, {0xAC00, 0xD7A3, kKorean},
                               {0x4E00, 0x9FFF, kChinese},  {0x0370, 0x03FF, kGreek},
                               {0x0400, 0x04FF, kCyrillic}, {0, 0x10FFFF, kLatin}};

}  // namespace

std::string_view ChooseCountry(std::string_view name) {
  const std::u32string letters = DecodeUtf8(name);
  const auto* script = std::ranges::find_if(kScripts, [&](const Script& candidate) {
    return std::ranges::any_of(
        letters, [&](char32_t letter) { return letter >= candidate.first && letter <= candidate.last; });
  });
  const std::span<const Code> countries =
      script == std::end(kScripts) ? std::span<const Code>(kLatin) : script->countries;
  return countries[std::accumulate(letters.begin(), letters.end(), std::size_t{0}) % countries.size()];
}

}  // namespace Viza
