#include "engine/draw/label.h"

#include <sstream>
#include <stdexcept>

#include "engine/draw/fonts.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_layout.h"

namespace Engine {

REGISTER_COMPONENT(Label);

Gradient Gradient::FromText(std::string_view colours) {
  std::istringstream stream{std::string(colours)};
  std::vector<Colour> all;
  for (std::string colour; stream >> colour;) all.push_back(Colour::FromText(colour));
  if (all.size() == 2) return {all[0], all[0], all[1], all[1]};
  if (all.size() == 4) return {all[0], all[1], all[2], all[3]};
  throw std::runtime_error("expected two or four colours, not " + std::string(colours));
}

const TextLayout& Label::LayOut(CachedLayout& cached, StyledText source) const {
  if (!cached || cached->fonts != &FontsFor(weight) || cached->source != source)
    cached = std::make_shared<const TextLayout>(LayOutText(std::move(source)));
  return *cached;
}

/// Returns the smallest font size as a fraction of the normal one; 1 if the font doesn't shrink.
static float MinFontScale(const Label& label) {
  const bool shrinks = label.minFontSize > 0 && label.minFontSize < label.fontSize;
  return shrinks ? label.minFontSize / label.fontSize : 1;
}

StyledText Label::GetStyledText(float width) const {
  return {.text = text.GetDisplayedText(),
          .hasTags = rich,
          .isRightToLeft = isRightToLeft,
          .fontSize = fontSize,
          .weight = weight,
          .characterSpacing = characterSpacing,
          .width = wrap ? std::max(width, 0.0f) : 0,
          .balanced = alignment.x == 0.5f,
          .minFontScaleBeforeWordBreak = rich || alignment.x != 0 ? 0 : MinFontScale(*this)};
}

static bool HasSpaceFor(Vec2 available, Vec2 size) {
  return size.x <= available.x + 1 && size.y <= available.y + 1;
}

/// Returns the layout for this much space, with a smaller font if necessary.
const TextLayout& Label::LayOutWithin(Vec2 available) const {
  StyledText styledText = GetStyledText(available.x);
  const TextLayout& fullSizeLayout = LayOut(m_fullSizeLayout, styledText);
  if (MinFontScale(*this) == 1 || HasSpaceFor(available, fullSizeLayout.size)) return fullSizeLayout;
  styledText.availableSize = available;
  styledText.minFontScale = MinFontScale(*this);
  return LayOut(m_shrunkLayout, std::move(styledText));
}

Vec2 Label::PreferredSize(float width) const {
  const Vec2 marginSize{textMargins.left + textMargins.right, textMargins.bottom + textMargins.top};
  return LayOut(m_fullSizeLayout, GetStyledText(width > 0 ? std::max(width - marginSize.x, 1.0f) : 0)).size +
         marginSize;
}

Box Label::TextArea() const {
  const Box box = Object().LocalBox();
  return {box.x + textMargins.left, box.y + textMargins.bottom,
          box.width - textMargins.left - textMargins.right,
          box.height - textMargins.bottom - textMargins.top};
}

bool Label::Overflows() const {
  const Box area = TextArea();
  const TextLayout& layout = LayOutWithin({area.width, area.height});
  return !layout.glyphs.empty() && !HasSpaceFor({area.width, area.height}, layout.size);
}

/// Whether the label is out of sight, including text that extends beyond its area.
static bool IsOutOfSight(const Painter& painter, Box area, Vec2 text) {
  return !painter.IsVisible(
      {area.x - text.x, area.y - text.y, area.width + 2 * text.x, area.height + 2 * text.y});
}

void Label::Draw(Painter& painter) {
  const Box area = TextArea();
  // Skips texts that are out of sight, as on long pages. Each is drawn once anyway, so that its glyphs are
  // ready when the player scrolls.
  if (m_fullSizeLayout && m_fullSizeLayout->wasDrawn && IsOutOfSight(painter, area, m_fullSizeLayout->size))
    return;
  const TextLayout& layout = LayOutWithin({area.width, area.height});
  m_fullSizeLayout->wasDrawn = true;
  if (layout.fonts->faces.empty()) return;
  const auto faded = [&](Colour other) { return other.WithAlpha(other.a * colour.a); };
  if (shadow != Vec2{})
    painter.DrawText(layout, area, VisibleAlignment(),
                     {.colour = faded(shadowColour), .outline = outline, .offset = shadow});
  if (outline > 0)  // drawn before the text, because an outline would cover the glyph beside it
    painter.DrawText(layout, area, VisibleAlignment(), {.colour = faded(outlineColour), .outline = outline});
  const bool hasGradient = gradient != Gradient{};
  painter.DrawText(layout, area, VisibleAlignment(),
                   {.colour = colour, .gradient = hasGradient ? &gradient : nullptr, .isFill = true});
}

}  // namespace Engine
