#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/label.h"

namespace Engine {

struct FontChain;

/// A text, and how it is laid out.
struct StyledText {
  std::string text;
  bool hasTags = false;
  bool isRightToLeft = false;  // whether sentences are; words always have the direction of their script
  float fontSize = 0;
  FontWeight weight = FontWeight::Bold;
  float characterSpacing = 0;
  float width = 0;                        // maximum width of a line; 0: unlimited
  bool balanced = false;                  // makes the lines about equally long
  Vec2 availableSize{};                   // if the lines don't fit into this area, the font shrinks
  float minFontScale = 1;                 // smallest factor for the font size; 1: the font never shrinks
  float minFontScaleBeforeWordBreak = 0;  // breaks words that don't fit even at this font scale; 0: never
  friend bool operator==(const StyledText&, const StyledText&) = default;
};

struct PlacedGlyph {
  std::uint32_t glyphIndex;
  std::uint8_t faceIndex;
  float size, advance;
  Vec2 offset;                   // distance from the pen's position
  std::optional<Colour> colour;  // nullopt: the label's own
  char32_t character;
  std::size_t position;        // of the character in the text without tags
  std::int8_t directionLevel;  // of the Unicode bidirectional algorithm
  bool IsRightToLeft() const { return directionLevel % 2 != 0; }
};

/// A text broken into lines, in canvas units. The glyphs of each line are ordered from left to right. Doesn't
/// depend on the screen.
struct TextLayout {
  struct Line {
    std::size_t first, end;  // indices of glyphs; `end` is exclusive
    float width;
    float top = 0, baseline = 0, bottom = 0;  // distances from the text's upper edge, downwards
  };
  StyledText source;
  const FontChain* fonts;
  std::vector<PlacedGlyph> glyphs;
  std::vector<Line> lines;
  Vec2 size;
  mutable bool wasDrawn = false;  // whether Label has drawn the text, in this font size or a smaller one
};

TextLayout LayOutText(StyledText source);

}  // namespace Engine
