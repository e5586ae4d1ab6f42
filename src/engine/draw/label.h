#pragma once
#include <memory>

#include "engine/draw/graphic.h"
#include "engine/draw/text_source.h"

namespace Engine {

/// Colours for the four corners of each line, multiplied with the label's own. Templates give two colours
/// (top, foot) or four (upper left, upper right, lower left, lower right).
struct Gradient {
  Colour topLeft, topRight, bottomLeft, bottomRight;
  static Gradient FromText(std::string_view colours);
  friend bool operator==(const Gradient&, const Gradient&) = default;
};

enum class FontWeight { Bold, Black };
DESCRIBE_ENUM(FontWeight, Bold, Black)

struct TextLayout;
struct TextStyle;

/// Text, in the interface. Plain, or `rich`: then it obeys <color=…> and <size=…>.
class Label : public Graphic {
 public:
  LabelText text;
  bool rich = false;
  float fontSize = 40;
  float minFontSize = 0;  // text that its box cannot hold gets smaller, down to this; 0: it never does
  FontWeight weight = FontWeight::Bold;
  Alignment alignment;
  bool wrap = true;
  float characterSpacing = 0;  // hundredths of the font size between characters
  Margins textMargins;
  Gradient gradient;
  float outline = 0;  // share of the font size; 0.09 suits titles
  Colour outlineColour = kInk;
  Vec2 shadow;  // where a copy lies below the text; 0 0: none
  Colour shadowColour = kInk.WithAlpha(0.5f);

  /// The room that the text takes when lines may be this wide (0: as wide as they like), margins included.
  Vec2 PreferredSize(float width = 0) const;
  /// Whether text lies outside the label's box, even at its smallest.
  bool Overflows() const;
  void Draw(Painter& painter) override;
  COMPONENT(Label, Graphic, text, rich, fontSize, minFontSize, weight, alignment, wrap, characterSpacing,
            textMargins, gradient, outline, outlineColour, shadow, shadowColour)

 private:
  Box TextArea() const;
  TextStyle StyleFor(float width) const;
  const TextLayout& LayOutIn(Vec2 room) const;
  using Kept = std::shared_ptr<const TextLayout>;  // until something changes
  const TextLayout& LayOut(Kept& kept, TextStyle style) const;
  mutable Kept m_natural, m_smaller;
};

}  // namespace Engine
