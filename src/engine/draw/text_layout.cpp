#include "engine/draw/text_layout.h"

#include <fribidi.h>
#include <hb.h>

#include <algorithm>
#include <new>
#include <numeric>
#include <span>

#include "engine/draw/fonts.h"
#include "engine/draw/rich_text.h"
#include "engine/unicode.h"

namespace Engine {

/// Whether the character only changes the appearance of its neighbours.
static bool IsModifier(char32_t c) { return c == 0x200C || c == 0x200D || (c >= 0xFE00 && c <= 0xFE0F); }

static FriBidiParType DirectionOf(bool isRightToLeft) {
  return isRightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
}

/// Returns the direction level of each character; odd levels are right-to-left.
static std::vector<FriBidiLevel> GetDirectionLevels(const std::u32string& text, bool isRightToLeft) {
  const auto characters = reinterpret_cast<const FriBidiChar*>(text.data());
  std::vector<FriBidiLevel> levels(text.size());
  std::vector<FriBidiCharType> types(text.size());
  fribidi_get_bidi_types(characters, static_cast<FriBidiStrIndex>(text.size()), types.data());
  // Most texts are only left-to-right. Skipping the rest makes their layout up to 20 % faster.
  const auto affectsOrder = [](auto type) { return FRIBIDI_IS_RTL(type) || FRIBIDI_IS_ARABIC(type); };
  if (!isRightToLeft && std::ranges::none_of(types, affectsOrder)) return levels;

  std::vector<FriBidiBracketType> brackets(text.size());
  for (std::size_t start = 0, end; start < text.size(); start = end + 1) {
    end = std::min(text.find('\n', start), text.size());
    const auto length = static_cast<FriBidiStrIndex>(end - start);
    FriBidiParType direction = DirectionOf(isRightToLeft);
    fribidi_get_bracket_types(characters + start, length, types.data() + start, brackets.data());
    if (!fribidi_get_par_embedding_levels_ex(types.data() + start, brackets.data(), length, &direction,
                                             levels.data() + start))
      throw std::bad_alloc();
  }
  return levels;
}

/// Shapes neighbouring characters of the same face and direction together, for kerning and ligatures. Adds
/// the glyphs in reading order. `start` is the position of the run in `text`.
static void ShapeRun(const TextRun& run, std::size_t start, const std::u32string& text,
                     const std::vector<FriBidiLevel>& levels, TextLayout& layout) {
  const FontChain& fonts = *layout.fonts;
  if (fonts.faces.empty()) return;
  const std::unique_ptr<hb_buffer_t, void (*)(hb_buffer_t*)> buffer(hb_buffer_create(), hb_buffer_destroy);
  const float spacing = layout.source.characterSpacing / 100 * run.size;

  for (const std::size_t runEnd = start + run.text.size(); start < runEnd;) {
    if (text[start] == '\n') {
      layout.glyphs.push_back({0, 0, run.size, 0, {}, {}, '\n', start, 0});
      ++start;
      continue;
    }
    const std::uint8_t face = fonts.FaceIndexFor(text[start]);
    std::size_t end = start + 1;
    while (end < runEnd && text[end] != '\n' && levels[end] == levels[start] &&
           (IsModifier(text[end]) || fonts.FaceIndexFor(text[end]) == face))
      ++end;

    hb_buffer_clear_contents(buffer.get());
    hb_buffer_add_utf32(buffer.get(), reinterpret_cast<const std::uint32_t*>(text.data()),
                        static_cast<int>(text.size()), static_cast<unsigned>(start),
                        static_cast<int>(end - start));
    const bool isRightToLeft = levels[start] % 2 != 0;
    hb_buffer_set_direction(buffer.get(), isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer.get());
    hb_shape(fonts.faces[face]->shaper.get(), buffer.get(), nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &count);
    const float unit = run.size / fonts.faces[face]->unitsPerEm;
    for (unsigned read = 0; read < count; ++read) {
      const unsigned i = isRightToLeft ? count - 1 - read : read;
      const float advance = static_cast<float>(positions[i].x_advance) * unit + spacing;
      const Vec2 offset{static_cast<float>(positions[i].x_offset) * unit,
                        static_cast<float>(positions[i].y_offset) * unit};
      layout.glyphs.push_back({infos[i].codepoint, face, run.size, advance, offset, run.colour,
                               text[infos[i].cluster], infos[i].cluster, levels[start]});
    }
    start = end;
  }
}

static bool IsOneOf(char32_t c, std::u32string_view all) { return all.find(c) != all.npos; }
static bool IsLatin(char32_t c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }
static bool IsHiragana(char32_t c) { return c >= 0x3041 && c < 0x30A0; }
static bool IsKatakana(char32_t c) { return c >= 0x30A0 && c < 0x3100; }
static bool IsKanaOrIdeograph(char32_t c) {
  return (c >= 0x3041 && c < 0x3100) || (c >= 0x3400 && c < 0xA000);
}
static bool IsClosingPunctuation(char32_t c) { return IsOneOf(c, U"、。，！？；：）」』～…"); }

/// Whether a line may break between two characters that have no space between them, as in Japanese and
/// Chinese.
static bool CanBreakBetween(char32_t before, char32_t after) {
  if (IsLatin(after)) return IsKanaOrIdeograph(before) || IsClosingPunctuation(before);
  if (after >= '0' && after <= '9') return IsClosingPunctuation(before) && before != U'～';
  return (IsKanaOrIdeograph(before) || IsClosingPunctuation(before) || IsLatin(before)) &&
         (IsKanaOrIdeograph(after) || IsOneOf(after, U"（「『")) &&
         !IsOneOf(after, U"ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々");
}
/// Whether a line may break between two characters without splitting a phrase: after punctuation, or where a
/// Japanese word probably begins.
static bool CanBreakBetweenPhrases(char32_t before, char32_t after) {
  const bool beginsWord =
      !IsHiragana(after) && (IsHiragana(before) || IsKatakana(before) != IsKatakana(after));
  return CanBreakBetween(before, after) && (IsClosingPunctuation(before) || beginsWord);
}

static void AddLine(TextLayout& layout, TextLayout::Line line) {
  const FontChain& fonts = *layout.fonts;
  // An empty line is as high as a line of text in the label's font size
  const bool isEmpty = line.first == line.end;
  float size = isEmpty ? layout.source.fontSize : 0;
  for (std::size_t i = line.first; i < line.end; ++i) size = std::max(size, layout.glyphs[i].size);
  line.top = layout.size.y;
  line.baseline = line.top + size * fonts.ascender;
  line.bottom = line.baseline + size * fonts.descender;
  layout.size = {std::max(layout.size.x, line.width), line.bottom};
  layout.lines.push_back(line);
}

// So that text fits into a box that was measured for it.
static constexpr float kSizeTolerance = 0.01f;

using Lines = std::vector<TextLayout::Line>;

static float MaxWidthOf(const Lines& lines) {
  return std::ranges::max(lines, {}, &TextLayout::Line::width).width;
}

static bool IsTooWide(const Lines& lines, float limit) {
  return limit > 0 && MaxWidthOf(lines) > limit + kSizeTolerance;
}

/// Where lines may end. BetweenPhrases: between words and phrases. WhereverAllowed: also at non-breaking
/// spaces and wherever CanBreakBetween() permits it. WithinWords: also within words that are longer than a
/// line.
enum class LineBreaks { BetweenPhrases, WhereverAllowed, WithinWords };

static Lines BreakParagraph(const std::vector<PlacedGlyph>& glyphs, std::size_t first, std::size_t end,
                            float limit, LineBreaks breaks) {
  const bool onlyBetweenPhrases = breaks == LineBreaks::BetweenPhrases;
  const auto isBlank = [&](char32_t c) { return c == ' ' || (c == 0xA0 && !onlyBetweenPhrases); };
  const auto canBreakBetween = onlyBetweenPhrases ? CanBreakBetweenPhrases : CanBreakBetween;
  Lines lines;
  std::size_t next = first;  // where the next line would begin
  // `width`: of the line so far. `widthAtNext`: up to `next`. `trimmedWidth`: up to `next`, without the
  // spaces before it.
  float width = 0, trimmedWidth = 0, widthAtNext = 0;
  for (std::size_t i = first; i < end; ++i) {
    const PlacedGlyph& glyph = glyphs[i];
    const bool isTooLong =
        breaks == LineBreaks::WithinWords && next == first && width + glyph.advance > limit + kSizeTolerance;
    if (i > first && (isTooLong || canBreakBetween(glyphs[i - 1].character, glyph.character))) {
      next = i;
      trimmedWidth = widthAtNext = width;
    }
    if (!isBlank(glyph.character) && limit > 0 && next > first &&
        width + glyph.advance > limit + kSizeTolerance) {
      lines.push_back({first, next, trimmedWidth});
      first = next;
      width -= widthAtNext;
    }
    if (isBlank(glyph.character)) {
      // `trimmedWidth` excludes all spaces at the end of the line.
      if (next != i || next == first) trimmedWidth = width;
      next = i + 1;
      widthAtNext = width + glyph.advance;
    }
    width += glyph.advance;
  }
  lines.push_back({first, end, width});
  return lines;
}

/// Breaks a paragraph into lines, gently unless a line gets too long.
static Lines BreakIntoBestLines(const std::vector<PlacedGlyph>& glyphs, std::size_t first, std::size_t end,
                                float limit, const StyledText& source) {
  LineBreaks breaks = LineBreaks::BetweenPhrases;
  Lines best = BreakParagraph(glyphs, first, end, limit, breaks);
  if (IsTooWide(best, limit))
    best = BreakParagraph(glyphs, first, end, limit, breaks = LineBreaks::WhereverAllowed);
  if (IsTooWide(best, limit) &&
      MaxWidthOf(best) * source.minFontScaleBeforeWordBreak > source.width + kSizeTolerance)
    return BreakParagraph(glyphs, first, end, limit, LineBreaks::WithinWords);
  if (!source.balanced || limit <= 0 || best.size() == 1) return best;
  float tooNarrowLimit = 0;
  for (int i = 0; i < 7; ++i) {
    const float middle = (tooNarrowLimit + limit) / 2;
    Lines lines = BreakParagraph(glyphs, first, end, middle, breaks);
    if (lines.size() > best.size() || IsTooWide(lines, middle)) {
      tooNarrowLimit = middle;
    } else {
      best = std::move(lines);
      limit = middle;
    }
  }
  return best;
}

static void BreakLines(TextLayout& layout, float limit) {
  layout.lines.clear();
  layout.size = {};
  const auto& glyphs = layout.glyphs;
  for (std::size_t first = 0; first <= glyphs.size();) {
    const auto isLineBreak = [](const PlacedGlyph& glyph) { return glyph.character == '\n'; };
    const auto found =
        std::find_if(glyphs.begin() + static_cast<std::ptrdiff_t>(first), glyphs.end(), isLineBreak);
    const auto end = static_cast<std::size_t>(found - glyphs.begin());
    for (const TextLayout::Line& line : BreakIntoBestLines(glyphs, first, end, limit, layout.source))
      AddLine(layout, line);
    first = end + 1;
  }
}

static void ScaleLayout(TextLayout& layout, float scale) {
  for (PlacedGlyph& glyph : layout.glyphs) {
    glyph.size *= scale;
    glyph.advance *= scale;
    glyph.offset = glyph.offset * scale;
  }
  for (TextLayout::Line& line : layout.lines)
    for (float* length : {&line.width, &line.top, &line.baseline, &line.bottom}) *length *= scale;
  layout.size = layout.size * scale;
}

/// Breaks the text into lines. If they don't fit, shrinks the font, down to `minFontScale` times its
/// size.
static void FitLines(TextLayout& layout) {
  static constexpr float kScaleStep = 0.03f;
  const StyledText& source = layout.source;
  const auto fits = [&](float scale) {
    const Vec2 size = layout.size * scale;
    return size.x <= source.availableSize.x + kSizeTolerance &&
           size.y <= source.availableSize.y + kSizeTolerance;
  };
  float scale = 1;
  BreakLines(layout, source.width);
  while (scale > source.minFontScale && !fits(scale)) {
    scale = std::max(scale - kScaleStep, source.minFontScale);
    BreakLines(layout, source.width / scale);
  }
  if (scale < 1) ScaleLayout(layout, scale);
}

/// Orders the glyphs of a line from left to right.
static void ReorderLine(TextLayout& layout, const TextLayout::Line& line) {
  const std::span glyphs(layout.glyphs.data() + line.first, line.end - line.first);
  // The width of a line excludes the spaces at which it was broken. These can be on the left, where they
  // would shift the line.
  const bool isBroken = line.end < layout.glyphs.size() && layout.glyphs[line.end].character != '\n';
  for (std::size_t i = glyphs.size(); isBroken && i > 0 && glyphs[i - 1].character == ' '; --i)
    glyphs[i - 1].advance = 0;

  const std::vector<PlacedGlyph> inReadingOrder(glyphs.begin(), glyphs.end());
  std::vector<FriBidiCharType> types;
  std::vector<FriBidiLevel> levels;
  for (const PlacedGlyph& glyph : glyphs) {
    types.push_back(fribidi_get_bidi_type(glyph.character));
    levels.push_back(glyph.directionLevel);
  }
  std::vector<FriBidiStrIndex> order(glyphs.size());
  std::iota(order.begin(), order.end(), 0);
  if (!fribidi_reorder_line(0, types.data(), static_cast<FriBidiStrIndex>(glyphs.size()), 0,
                            DirectionOf(layout.source.isRightToLeft), levels.data(), nullptr, order.data()))
    throw std::bad_alloc();
  for (std::size_t i = 0; i < glyphs.size(); ++i)
    glyphs[i] = inReadingOrder[static_cast<std::size_t>(order[i])];
}

TextLayout LayOutText(StyledText source) {
  TextLayout layout;
  layout.source = std::move(source);
  const StyledText& own = layout.source;
  const auto runs = own.hasTags ? ReadRichText(own.text, own.fontSize)
                                : std::vector<TextRun>{{DecodeUtf8(own.text), own.fontSize, std::nullopt}};
  layout.fonts = &FontsFor(own.weight);
  std::u32string text;
  for (const TextRun& run : runs) text += run.text;
  LoadFontsFor(own.weight, text);
  const std::vector<FriBidiLevel> levels = GetDirectionLevels(text, own.isRightToLeft);
  layout.glyphs.reserve(text.size());
  std::size_t start = 0;
  for (const TextRun& run : runs) {
    ShapeRun(run, start, text, levels, layout);
    start += run.text.size();
  }
  FitLines(layout);
  if (std::ranges::any_of(levels, [](FriBidiLevel level) { return level > 0; }))
    for (const TextLayout::Line& line : layout.lines) ReorderLine(layout, line);
  return layout;
}

}  // namespace Engine
