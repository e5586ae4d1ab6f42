#pragma once
#include <memory>

#include "engine/draw/graphic.h"
#include "engine/draw/text_source.h"

namespace Engine {

/// Colours for the four corners of each line, multiplied by the colour of the text. Templates define two
/// colours (top, bottom) or four (upper left, upper right, lower left, lower right).
struct Gradient {
  Colour topLeft, topRight, bottomLeft, bottomRight;
  static Gradient FromText(std::string_view colours);
  friend bool operator==(const Gradient&, const Gradient&) = default;
};

enum class FontWeight { Bold, Black };
DESCRIBE_ENUM(FontWeight, Bold, Black)

struct TextLayout;
struct StyledText;

/// Text in the interface. If `rich`, the tags <color=…> and <size=…> format it.
class Label : public Graphic {
 public:
  LabelText text;
  bool rich = false;
  float fontSize = 40;
  float minFontSize = 0;  // the smallest size to which the font shrinks to fit its box; 0: it never shrinks
  FontWeight weight = FontWeight::Bold;
  Alignment alignment;
  // Whether sentences read from right to left, as in Hebrew and Arabic texts by players. This also exchanges
  // left and right in `alignment`.
  bool isRightToLeft = false;
  bool wrap = true;
  float characterSpacing = 0;  // between characters, in hundredths of the font size
  Margins textMargins;
  Gradient gradient;
  float outline = 0;  // width of the outline, as a fraction of the font size
  Colour outlineColour = kDarkViolet;
  Vec2 shadow;  // offset of the shadow from the text; 0 0: no shadow
  Colour shadowColour = kDarkViolet.WithAlpha(0.5f);

  Alignment VisibleAlignment() const { return {isRightToLeft ? 1 - alignment.x : alignment.x, alignment.y}; }
  /// Returns the size of the text, including margins, if it may be at most `width` wide (0: no limit).
  Vec2 PreferredSize(float width = 0) const;
  /// Whether the text is too large for the label's box, even at its smallest size.
  bool Overflows() const;
  void Draw(Painter& painter) override;
  COMPONENT(Label, Graphic, text, rich, fontSize, minFontSize, weight, alignment, wrap, characterSpacing,
            textMargins, gradient, outline, outlineColour, shadow, shadowColour)

 private:
  Box TextArea() const;
  StyledText GetStyledText(float width) const;
  const TextLayout& LayOutWithin(Vec2 available) const;
  /// Cached until the text, its style or the fonts change.
  using CachedLayout = std::shared_ptr<const TextLayout>;
  const TextLayout& LayOut(CachedLayout& cached, StyledText source) const;
  mutable CachedLayout m_fullSizeLayout, m_shrunkLayout;
};

}  // namespace Engine
