#include "core/components/sprite_number.h"

#include <algorithm>
#include <array>

#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(SpriteNumber);

std::string ShortNumber(std::int64_t number) {
  if (number < 1'000) return std::to_string(number);
  if (number < 1'000'000) return std::to_string(number / 1'000) + "K";
  constexpr std::array<std::pair<std::int64_t, char>, 3> kUnits{
      {{1'000'000'000'000, 'T'}, {1'000'000'000, 'B'}, {1'000'000, 'M'}}};
  const auto [size, letter] =
      *std::ranges::find_if(kUnits, [&](const auto& unit) { return number >= unit.first; });
  const std::int64_t tenths = number / (size / 10);
  return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10) + letter;
}

/// What has no picture looks like a 0.
static const Sprite& DigitPicture(char character) {
  static const std::array<Sprite, 15> s_pictures{"digit/0", "digit/1", "digit/2", "digit/3", "digit/4",
                                                 "digit/5", "digit/6", "digit/7", "digit/8", "digit/9",
                                                 "digit/k", "digit/m", "digit/b", "digit/t", "digit/dot"};
  const auto at = std::string_view("0123456789KMBT.").find(character);
  return s_pictures[at == std::string_view::npos ? 0 : at];
}

void SpriteNumber::SetNumber(std::int64_t number) {
  const std::string text = ShortNumber(number);
  FitRow(text.size());
  for (std::size_t i = 0; i < MaxDigits(); ++i) {
    digits[i]->SetEnabled(i < text.size());
    if (i < text.size()) digits[i]->sprite = DigitPicture(text[i]);
  }
}

void SpriteNumber::FitRow(std::size_t length) {
  if (!digitsParent) return;
  if (enableAutoSizing) {
    const float fits = totalWidth / charWidth / static_cast<float>(std::max<std::size_t>(length, 3));
    digitsParent->scale.x = digitsParent->scale.y = std::min(maxScale, fits);
  }
  const float missing = static_cast<float>(MaxDigits()) - static_cast<float>(length);
  digitsParent->SetLocalPosition({charWidth * missing * 0.5f * digitsParent->scale.x, 0});
}

void SpriteNumber::SetColor(Colour colour) {
  for (std::size_t i = 0; i < MaxDigits(); ++i) digits[i]->colour = colour;
}

void SpriteNumber::OnFrame() {
  const int wanted = static_cast<int>(alpha * 1000);
  if (wanted == appliedAlpha) return;
  SetColor(GetColor().WithAlpha(alpha));
  appliedAlpha = wanted;
}

}  // namespace Viza
