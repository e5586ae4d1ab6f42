#include "engine/draw/text_layout.h"

#include <hb.h>

#include "engine/draw/fonts.h"
#include "engine/draw/rich_text.h"

namespace Engine {

/// Shapes neighbours of one face together, so that they kern and join.
static void Shape(const TextRun& run, TextLayout& layout) {
  const FontChain& fonts = *layout.fonts;
  if (fonts.faces.empty()) return;
  const std::unique_ptr<hb_buffer_t, void (*)(hb_buffer_t*)> buffer(hb_buffer_create(), hb_buffer_destroy);
  const std::u32string& text = run.text;
  const float spacing = layout.style.characterSpacing / 100 * run.size;

  for (std::size_t start = 0; start < text.size();) {
    if (text[start] == '\n') {
      layout.glyphs.push_back({0, 0, run.size, 0, {}, {}, '\n'});
      ++start;
      continue;
    }
    const std::uint8_t face = fonts.FaceFor(text[start]);
    std::size_t end = start + 1;
    while (end < text.size() && text[end] != '\n' && fonts.FaceFor(text[end]) == face) ++end;

    hb_buffer_clear_contents(buffer.get());
    hb_buffer_add_utf32(buffer.get(), reinterpret_cast<const std::uint32_t*>(text.data()),
                        static_cast<int>(text.size()), static_cast<unsigned>(start),
                        static_cast<int>(end - start));
    hb_buffer_guess_segment_properties(buffer.get());
    hb_shape(fonts.faces[face]->shaper.get(), buffer.get(), nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), &count);
    const float unit = run.size / fonts.faces[face]->unitsPerEm;
    for (unsigned i = 0; i < count; ++i) {
      const float advance = static_cast<float>(places[i].x_advance) * unit + spacing;
      const Vec2 offset{static_cast<float>(places[i].x_offset) * unit,
                        static_cast<float>(places[i].y_offset) * unit};
      layout.glyphs.push_back(
          {infos[i].codepoint, face, run.size, advance, offset, run.colour, text[infos[i].cluster]});
    }
    start = end;
  }
}

/// Han and Kana: lines may break between any two of them.
static bool BreaksAnywhere(char32_t c) { return (c >= 0x3041 && c < 0x3100) || (c >= 0x3400 && c < 0xA000); }

static void AddLine(TextLayout& layout, std::size_t first, std::size_t end, float width) {
  const FontChain& fonts = *layout.fonts;
  float size = first == end ? layout.style.fontSize : 0;  // an empty line is as high as the label's own text
  for (std::size_t i = first; i < end; ++i) size = std::max(size, layout.glyphs[i].size);
  const float top = layout.size.y, baseline = top + size * fonts.ascender;
  layout.size = {std::max(layout.size.x, width), baseline + size * fonts.descender};
  layout.lines.push_back({first, end, width, top, baseline, layout.size.y});
}

static void BreakLines(TextLayout& layout) {
  const auto& glyphs = layout.glyphs;
  const float limit = layout.style.width + 0.01f;  // a box that was measured for its text holds it
  std::size_t first = 0, next = 0;                 // the line's start, and where the one after it would start
  float width = 0, widthBefore = 0, widthAtNext = 0;  // up to here, without the last blank, and at `next`
  for (std::size_t i = 0; i < glyphs.size(); ++i) {
    const PlacedGlyph& glyph = glyphs[i];
    if (glyph.character == '\n') {
      AddLine(layout, first, i, width);
      first = next = i + 1;
      width = 0;
      continue;
    }
    if (i > first && BreaksAnywhere(glyph.character) && BreaksAnywhere(glyphs[i - 1].character)) {
      next = i;
      widthBefore = widthAtNext = width;
    }
    if (glyph.character != ' ' && layout.style.width > 0 && next > first && width + glyph.advance > limit) {
      AddLine(layout, first, next, widthBefore);
      first = next;
      width -= widthAtNext;
    }
    if (glyph.character == ' ') {
      if (next != i || next == first) widthBefore = width;  // several blanks in a row hang over together
      next = i + 1;
      widthAtNext = width + glyph.advance;
    }
    width += glyph.advance;
  }
  AddLine(layout, first, glyphs.size(), width);
}

TextLayout LayOutText(TextStyle style) {
  TextLayout layout;
  layout.style = std::move(style);
  layout.fonts = &FontsFor(layout.style.weight);
  const TextStyle& own = layout.style;
  const auto runs = own.rich ? ReadRichText(own.text, own.fontSize)
                             : std::vector<TextRun>{{ToCharacters(own.text), own.fontSize, std::nullopt}};
  for (const TextRun& run : runs) Shape(run, layout);
  BreakLines(layout);
  return layout;
}

}  // namespace Engine
