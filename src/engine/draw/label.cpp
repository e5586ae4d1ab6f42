#include "engine/draw/label.h"

#include <sstream>
#include <stdexcept>

#include "engine/draw/fonts.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_layout.h"

namespace Engine {

REGISTER_COMPONENT(Label);

Alignment Alignment::FromText(std::string_view words) {
  const auto has = [&](std::string_view word) { return words.find(word) != words.npos; };
  if (words != "centre" && !has("top") && !has("bottom") && !has("left") && !has("right"))
    throw std::runtime_error("no such place: " + std::string(words));
  return {has("left") ? 0.0f : has("right") ? 1.0f : 0.5f, has("bottom") ? 0.0f : has("top") ? 1.0f : 0.5f};
}

Margins Margins::FromText(std::string_view numbers) {
  std::istringstream stream{std::string(numbers)};
  Margins m;
  if (!(stream >> m.left >> m.bottom >> m.right >> m.top))
    throw std::runtime_error("not four numbers: " + std::string(numbers));
  return m;
}

Gradient Gradient::FromText(std::string_view colours) {
  std::istringstream stream{std::string(colours)};
  std::vector<Colour> all;
  for (std::string colour; stream >> colour;) all.push_back(Colour::FromText(colour));
  if (all.size() == 2) return {all[0], all[0], all[1], all[1]};
  if (all.size() == 4) return {all[0], all[1], all[2], all[3]};
  throw std::runtime_error("neither two nor four colours: " + std::string(colours));
}

const TextLayout& Label::LayOut(float width) const {
  TextStyle style{text.Shown(), rich, fontSize, weight, characterSpacing, wrap ? std::max(width, 0.0f) : 0};
  if (!m_layout || m_layout->fonts != &FontsFor(weight) || m_layout->style != style)
    m_layout = std::make_shared<const TextLayout>(LayOutText(std::move(style)));
  return *m_layout;
}

Vec2 Label::PreferredSize(float width) const {
  const Vec2 room{textMargins.left + textMargins.right, textMargins.bottom + textMargins.top};
  return LayOut(width > 0 ? std::max(width - room.x, 1.0f) : 0).size + room;
}

void Label::Draw(Painter& painter) {
  Box area = Object().LocalBox();
  area = {area.x + textMargins.left, area.y + textMargins.bottom,
          area.width - textMargins.left - textMargins.right,
          area.height - textMargins.bottom - textMargins.top};
  const TextLayout& layout = LayOut(area.width);
  if (layout.fonts->faces.empty()) return;
  const auto faded = [&](Colour other) { return other.WithAlpha(other.a * colour.a); };
  if (shadow != Vec2{})
    painter.DrawText(layout, area, alignment,
                     {.colour = faded(shadowColour), .outline = outline, .shift = shadow});
  if (outline > 0)  // below all letters, or the ink of one would cover its neighbour
    painter.DrawText(layout, area, alignment, {.colour = faded(outlineColour), .outline = outline});
  const bool isShaded = gradient != Gradient{};
  painter.DrawText(layout, area, alignment,
                   {.colour = colour, .gradient = isShaded ? &gradient : nullptr, .runColours = true});
}

}  // namespace Engine
