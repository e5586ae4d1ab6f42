#include <cmath>

#include "engine/draw/fonts.h"
#include "engine/draw/painter.h"
#include "engine/draw/sdl_colours.h"
#include "engine/draw/text_layout.h"

namespace Engine {

/// Returns the scale at which glyphs are rendered: `scale` itself if it is close to the usual scale
/// `usualScale`, otherwise `scale` rounded up to a step. Without steps, a growing text would fill the atlas
/// with new glyphs in every frame.
static float GlyphRenderScale(float scale, float usualScale) {
  const float ratio = scale / usualScale;
  if (std::abs(ratio - 1) < 0.005f) return scale;
  return usualScale * std::exp2(std::ceil(std::log2(ratio) * 2) / 2);
}

/// Returns the gradient's colour at a position in a line of text. `across` is a fraction of the line's width,
/// `down` a fraction of the height of its capital letters. Positions outside have the colour of the edge.
static Colour ColourAt(const Gradient& gradient, float across, float down) {
  across = std::clamp(across, 0.0f, 1.0f);
  return Mix(Mix(gradient.topLeft, gradient.topRight, across),
             Mix(gradient.bottomLeft, gradient.bottomRight, across), std::clamp(down, 0.0f, 1.0f));
}

void Painter::DrawText(const TextLayout& layout, Box area, Alignment alignment, const TextPass& pass) {
  const float scale = m_state.transform.ScaleY();
  if (scale < 0.001f || m_state.alpha * pass.colour.a <= 0) return;
  const float renderScale = GlyphRenderScale(scale, m_state.pixelsPerUnit);
  const float top = area.y + area.height - (area.height - layout.size.y) * (1 - alignment.y);

  for (const TextLayout::Line& line : layout.lines) {
    const float start = area.x + (area.width - line.width) * alignment.x;
    Vec2 pen = Vec2{start, top - line.baseline} + pass.offset;
    for (std::size_t i = line.first; i < line.end; ++i) {
      const PlacedGlyph& glyph = layout.glyphs[i];
      const float idealSize = glyph.size * renderScale;
      const int pixels = std::clamp(static_cast<int>(std::lround(idealSize)), 1, GlyphAtlas::kMaxGlyphPixels);
      const float radius = pass.outline > 0 ? std::max(1.0f, pass.outline * static_cast<float>(pixels)) : 0;
      const AtlasGlyph& drawn = m_glyphs.GetOrRender(*layout.fonts->faces[glyph.faceIndex], glyph.glyphIndex,
                                                     pixels, static_cast<int>(std::lround(radius * 4)));
      if (drawn.texture && (pass.isFill || !drawn.hasOwnColours)) {
        Colour colour = pass.colour;
        if (drawn.hasOwnColours) {
          colour = kWhite.WithAlpha(pass.colour.a);
        } else if (pass.isFill && glyph.colour) {
          colour = *glyph.colour * kWhite.WithAlpha(pass.colour.a);
        }
        Colour corners[4] = {colour, colour, colour, colour};
        if (pass.gradient && !drawn.hasOwnColours) {
          const float capitals = 0.72f * glyph.size, unit = glyph.size / static_cast<float>(pixels);
          for (int corner = 0; corner < 4; ++corner) {
            const float x = pen.x - start + static_cast<float>(drawn.left + corner % 2 * drawn.width) * unit;
            // The distance below the baseline; negative above it.
            const float y = static_cast<float>(drawn.top + corner / 2 * drawn.height) * unit;
            corners[corner] =
                colour * ColourAt(*pass.gradient, x / std::max(line.width, 1.0f), 1 + y / capitals);
          }
        }
        DrawGlyph(drawn, pen + glyph.offset, glyph.size * scale / static_cast<float>(pixels), corners);
      }
      pen.x += glyph.advance;
    }
  }
}

void Painter::DrawGlyph(const AtlasGlyph& glyph, Vec2 pen, float glyphScale, const Colour (&corners)[4]) {
  const Affine& transform = m_state.transform;
  // `glyphScale` contains the vertical scale. Dividing by it, and not by the horizontal scale, makes the
  // glyphs of horizontally squeezed text narrow.
  const float unit = glyphScale / transform.ScaleY();
  Vec2 at = transform * pen, right = Vec2{transform.a, transform.b} * unit,
       down = Vec2{-transform.c, -transform.d} * unit;
  const auto number = [](int value) { return static_cast<float>(value); };
  // Draws glyphs of nearly the right size pixel by pixel, because interpolation would blur them.
  if (IsUpright() && std::abs(right.x - 1) < 0.05f && std::abs(down.y - 1) < 0.05f) {
    at = {std::round(at.x), std::round(at.y)};
    right = {1, 0};
    down = {0, 1};
  }
  Corners glyphCorners;
  std::array<SDL_Color, 4> colours;
  for (std::size_t i = 0; i < 4; ++i) {
    glyphCorners[i] = at + right * number(glyph.left + (i % 2 ? glyph.width : 0)) +
                      down * number(glyph.top + (i / 2 ? glyph.height : 0));
    colours[i] = ToSdl(corners[i], m_state.alpha);
  }
  m_drawList.AddPicture(*glyph.texture, {glyph.x, glyph.y, glyph.width, glyph.height}, glyphCorners, colours);
}

}  // namespace Engine
