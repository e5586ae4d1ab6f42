#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/label.h"

namespace Engine {

struct FontChain;

/// What decides where the letters of a text stand.
struct TextStyle {
  std::string text;
  bool rich = false;
  float fontSize = 0;
  FontWeight weight = FontWeight::Bold;
  float characterSpacing = 0;
  float width = 0;        // lines break here; 0: never
  bool balanced = false;  // the lines are about equally long
  Vec2 room{};            // letters shrink until all lines fit in here …
  float smallest = 1;     // … down to this share of their size
  float cutsAt = 0;       // words too long even at this share go on in the next line; 0: none does
  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

struct PlacedGlyph {
  std::uint32_t glyph;
  std::uint8_t face;
  float size, advance;
  Vec2 offset;                   // from where the pen stands
  std::optional<Colour> colour;  // none: the label's own
  char32_t character;
  bool isRightToLeft = false;
};

/// A text broken into lines, in canvas units. The same with a screen and without one.
struct TextLayout {
  struct Line {
    std::size_t first, end;  // glyphs
    float width;
    float top = 0, baseline = 0, bottom = 0;  // down from the text's upper edge
  };
  TextStyle style;
  const FontChain* fonts;
  std::vector<PlacedGlyph> glyphs;
  std::vector<Line> lines;
  Vec2 size;
  mutable bool wasDrawn = false;  // its letters are ready
};

TextLayout LayOutText(TextStyle style);

}  // namespace Engine
