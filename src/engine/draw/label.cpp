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

const TextLayout& Label::LayOut(Kept& kept, TextStyle style) const {
  if (!kept || kept->fonts != &FontsFor(weight) || kept->style != style)
    kept = std::make_shared<const TextLayout>(LayOutText(std::move(style)));
  return *kept;
}

/// Returns the smallest font size as a fraction of the normal one; 1 if the font doesn't shrink.
static float SmallestShare(const Label& label) {
  const bool shrinks = label.minFontSize > 0 && label.minFontSize < label.fontSize;
  return shrinks ? label.minFontSize / label.fontSize : 1;
}

TextStyle Label::StyleFor(float width) const {
  return {.text = text.Shown(),
          .rich = rich,
          .fontSize = fontSize,
          .weight = weight,
          .characterSpacing = characterSpacing,
          .width = wrap ? std::max(width, 0.0f) : 0,
          .balanced = alignment.x == 0.5f,
          .cutsAt = rich || alignment.x != 0 ? 0 : SmallestShare(*this)};
}

static bool Holds(Vec2 room, Vec2 size) { return size.x <= room.x + 1 && size.y <= room.y + 1; }

/// Returns the layout for this much space, with a smaller font if necessary.
const TextLayout& Label::LayOutIn(Vec2 room) const {
  TextStyle style = StyleFor(room.x);
  const TextLayout& natural = LayOut(m_natural, style);
  if (SmallestShare(*this) == 1 || Holds(room, natural.size)) return natural;
  style.room = room;
  style.smallest = SmallestShare(*this);
  return LayOut(m_smaller, std::move(style));
}

Vec2 Label::PreferredSize(float width) const {
  const Vec2 room{textMargins.left + textMargins.right, textMargins.bottom + textMargins.top};
  return LayOut(m_natural, StyleFor(width > 0 ? std::max(width - room.x, 1.0f) : 0)).size + room;
}

Box Label::TextArea() const {
  const Box box = Object().LocalBox();
  return {box.x + textMargins.left, box.y + textMargins.bottom,
          box.width - textMargins.left - textMargins.right,
          box.height - textMargins.bottom - textMargins.top};
}

bool Label::Overflows() const {
  const Box area = TextArea();
  const TextLayout& layout = LayOutIn({area.width, area.height});
  return !layout.glyphs.empty() && !Holds({area.width, area.height}, layout.size);
}

/// Whether the label is out of sight, including text that extends beyond its area.
static bool IsFarOut(const Painter& painter, Box area, Vec2 text) {
  return !painter.IsInSight(
      {area.x - text.x, area.y - text.y, area.width + 2 * text.x, area.height + 2 * text.y});
}

void Label::Draw(Painter& painter) {
  const Box area = TextArea();
  // Skips texts that are out of sight, as on long pages. Each is drawn once anyway, so that its glyphs are
  // ready when the player scrolls.
  if (m_natural && m_natural->wasDrawn && IsFarOut(painter, area, m_natural->size)) return;
  const TextLayout& layout = LayOutIn({area.width, area.height});
  m_natural->wasDrawn = true;
  if (layout.fonts->faces.empty()) return;
  const auto faded = [&](Colour other) { return other.WithAlpha(other.a * colour.a); };
  if (shadow != Vec2{})
    painter.DrawText(layout, area, alignment,
                     {.colour = faded(shadowColour), .outline = outline, .shift = shadow});
  if (outline > 0)  // drawn before the text, because an outline would cover the glyph beside it
    painter.DrawText(layout, area, alignment, {.colour = faded(outlineColour), .outline = outline});
  const bool isShaded = gradient != Gradient{};
  painter.DrawText(layout, area, alignment,
                   {.colour = colour, .gradient = isShaded ? &gradient : nullptr, .runColours = true});
}

}  // namespace Engine
