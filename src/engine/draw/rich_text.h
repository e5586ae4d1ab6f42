#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/colour.h"

namespace Engine {

/// A piece of text of one colour and size.
struct TextRun {
  std::u32string text;
  float size;
  std::optional<Colour> colour;  // none: the label's own
};

/// Reads <color=#RRGGBB>, <color=red>, <size=N>, <size=N%> and their closing tags. A tag may stay open;
/// whatever is no such tag shows as text.
std::vector<TextRun> ReadRichText(std::string_view text, float size);

/// Broken bytes become replacement characters.
std::u32string ToCharacters(std::string_view utf8);

}  // namespace Engine
