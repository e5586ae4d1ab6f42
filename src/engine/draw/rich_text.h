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
  std::optional<Colour> colour;  // nullopt: the label's own
};

/// Parses <color=#RRGGBB>, <color=#RRGGBBAA>, <color=NAME> (red, black or yellow), <size=N>, <size=N%> and
/// their closing tags. Tags needn't be closed. Unknown tags remain in the text.
std::vector<TextRun> ReadRichText(std::string_view text, float size);

}  // namespace Engine
