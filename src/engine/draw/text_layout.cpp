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

/// Han and Kana: lines may break between any two of them, and after a mark that ends a part of a sentence …
static bool IsIdeographic(char32_t c) { return (c >= 0x3041 && c < 0x3100) || (c >= 0x3400 && c < 0xA000); }
static bool IsOneOf(char32_t c, std::u32string_view all) { return all.find(c) != all.npos; }

/// … but never before what belongs to the character before it.
static bool BreaksBetween(char32_t before, char32_t after) {
  static constexpr std::u32string_view kEnds = U"、。，！？；：）」』～…",
                                       kLeans = U"ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々";
  return (IsIdeographic(before) || IsOneOf(before, kEnds)) &&
         (IsIdeographic(after) || IsOneOf(after, U"（「『")) && !IsOneOf(after, kLeans);
}

static void AddLine(TextLayout& layout, std::size_t first, std::size_t end, float width) {
  const FontChain& fonts = *layout.fonts;
  float size = first == end ? layout.style.fontSize : 0;  // an empty line is as high as the label's own text
  for (std::size_t i = first; i < end; ++i) size = std::max(size, layout.glyphs[i].size);
  const float top = layout.size.y, baseline = top + size * fonts.ascender;
  layout.size = {std::max(layout.size.x, width), baseline + size * fonts.descender};
  layout.lines.push_back({first, end, width, top, baseline, layout.size.y});
}

static constexpr float kRounding = 0.01f;  // a box that was measured for its text holds it

/// Hard blanks hold together what stands around them, unless a line has no other place to break.
static void BreakLines(TextLayout& layout, float limit, bool hardBlanksHold = true) {
  const auto& glyphs = layout.glyphs;
  const auto isBlank = [&](char32_t c) { return c == ' ' || (c == 0xA0 && !hardBlanksHold); };
  layout.lines.clear();
  layout.size = {};
  std::size_t first = 0, next = 0;  // the line's start, and where the one after it would start
  float width = 0, widthBefore = 0, widthAtNext = 0;  // up to here, without the last blank, and at `next`
  for (std::size_t i = 0; i < glyphs.size(); ++i) {
    const PlacedGlyph& glyph = glyphs[i];
    if (glyph.character == '\n') {
      AddLine(layout, first, i, width);
      first = next = i + 1;
      width = 0;
      continue;
    }
    if (i > first && BreaksBetween(glyphs[i - 1].character, glyph.character)) {
      next = i;
      widthBefore = widthAtNext = width;
    }
    if (!isBlank(glyph.character) && limit > 0 && next > first && width + glyph.advance > limit + kRounding) {
      AddLine(layout, first, next, widthBefore);
      first = next;
      width -= widthAtNext;
    }
    if (isBlank(glyph.character)) {
      if (next != i || next == first) widthBefore = width;  // several blanks in a row hang over together
      next = i + 1;
      widthAtNext = width + glyph.advance;
    }
    width += glyph.advance;
  }
  AddLine(layout, first, glyphs.size(), width);
  if (hardBlanksHold && limit > 0 && layout.size.x > limit + kRounding) BreakLines(layout, limit, false);
}

/// Makes the lines about equally long, without adding one: no single word is left for the last.
static void BalanceLines(TextLayout& layout, float limit) {
  const std::size_t count = layout.lines.size();
  if (count == 1 || layout.size.x > limit + kRounding) return;
  float tooNarrow = 0, wideEnough = limit;
  for (int i = 0; i < 7; ++i) {
    const float half = (tooNarrow + wideEnough) / 2;
    BreakLines(layout, half);
    const bool fits = layout.lines.size() == count && layout.size.x <= half + kRounding;
    (fits ? wideEnough : tooNarrow) = half;
  }
  BreakLines(layout, wideEnough);
}

static void Scale(TextLayout& layout, float scale) {
  for (PlacedGlyph& glyph : layout.glyphs) {
    glyph.size *= scale;
    glyph.advance *= scale;
    glyph.offset = glyph.offset * scale;
  }
  for (TextLayout::Line& line : layout.lines)
    for (float* length : {&line.width, &line.top, &line.baseline, &line.bottom}) *length *= scale;
  layout.size = layout.size * scale;
}

/// Breaks the text into lines, with smaller letters where the room asks for it.
static void FitLines(TextLayout& layout) {
  static constexpr float kStep = 0.03f;
  const TextStyle& style = layout.style;
  const auto fits = [&](float scale) {
    const Vec2 size = layout.size * scale;
    return size.x <= style.room.x + kRounding && size.y <= style.room.y + kRounding;
  };
  float scale = 1;
  BreakLines(layout, style.width);
  while (scale > style.smallest && !fits(scale)) {
    scale = std::max(scale - kStep, style.smallest);
    BreakLines(layout, style.width / scale);
  }
  if (style.balanced && style.width > 0) BalanceLines(layout, style.width / scale);
  if (scale < 1) Scale(layout, scale);
}

TextLayout LayOutText(TextStyle style) {
  TextLayout layout;
  layout.style = std::move(style);
  layout.fonts = &FontsFor(layout.style.weight);
  const TextStyle& own = layout.style;
  const auto runs = own.rich ? ReadRichText(own.text, own.fontSize)
                             : std::vector<TextRun>{{ToCharacters(own.text), own.fontSize, std::nullopt}};
  for (const TextRun& run : runs) Shape(run, layout);
  FitLines(layout);
  return layout;
}

}  // namespace Engine
