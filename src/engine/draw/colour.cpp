#include "engine/draw/colour.h"

#include <stdexcept>
#include <string>

namespace Engine {

std::optional<Colour> Colour::FromHtml(std::string_view text) {
  if (!text.starts_with('#')) return std::nullopt;
  text.remove_prefix(1);
  const bool isShort = text.size() == 3 || text.size() == 4;  // #RGB means #RRGGBB
  if (!isShort && text.size() != 6 && text.size() != 8) return std::nullopt;

  int digits[8] = {0, 0, 0, 0, 0, 0, 15, 15};
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    int digit;
    if (c >= '0' && c <= '9') {
      digit = c - '0';
    } else if (c >= 'a' && c <= 'f') {
      digit = c - 'a' + 10;
    } else if (c >= 'A' && c <= 'F') {
      digit = c - 'A' + 10;
    } else {
      return std::nullopt;
    }
    if (isShort) {
      digits[2 * i] = digits[2 * i + 1] = digit;
    } else {
      digits[i] = digit;
    }
  }
  const auto part = [&](int i) { return digits[2 * i] * 16 + digits[2 * i + 1]; };
  return FromBytes(part(0), part(1), part(2), part(3));
}

Colour Colour::FromText(std::string_view text) {
  const auto colour = FromHtml(text);
  if (!colour) throw std::runtime_error("expected a colour, not " + std::string(text));
  return *colour;
}

}  // namespace Engine
