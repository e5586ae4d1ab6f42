#include "engine/draw/glyph_atlas.h"

#include <ft2build.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

#include "engine/draw/fonts.h"
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

namespace Engine {

static constexpr std::size_t kMaxPages = 8;  // 4 MB each

GlyphAtlas::GlyphAtlas(RenderTarget& target) : m_target(target) {
  if (FT_Init_FreeType(&m_library) || FT_Stroker_New(m_library, &m_stroker))
    throw std::runtime_error("FreeType can't be initialised");
}

GlyphAtlas::~GlyphAtlas() {
  FT_Stroker_Done(m_stroker);
  FT_Done_FreeType(m_library);  // also closes the faces
}

void GlyphAtlas::ClearIfFull() {
  if (m_pages.size() <= kMaxPages) return;
  m_pages.clear();
  m_glyphs.clear();
}

const GlyphAtlas::LoadedFace& GlyphAtlas::Open(const FontFace& face) {
  const auto [slot, isNew] = m_loadedFaces.try_emplace(&face, LoadedFace{nullptr, m_loadedFaces.size()});
  if (isNew && FT_New_Face(m_library, face.file.c_str(), face.index, &slot->second.freeTypeFace))
    slot->second.freeTypeFace = nullptr;
  return slot->second;
}

const AtlasGlyph& GlyphAtlas::GetOrRender(const FontFace& face, std::uint32_t glyph, int pixels,
                                          int outline) {
  const LoadedFace& open = Open(face);
  const std::uint64_t key = glyph | static_cast<std::uint64_t>(pixels) << 20 |
                            static_cast<std::uint64_t>(outline) << 34 | open.id << 48;
  const auto [slot, isNew] = m_glyphs.try_emplace(key);
  if (isNew && open.freeTypeFace) slot->second = Render(open.freeTypeFace, glyph, pixels, outline);
  return slot->second;
}

static constexpr std::uint32_t kTransparentWhite = 0x00FFFFFF;

/// Renders an emoji. In its font, it is a finished picture of one size, with premultiplied colours. Each
/// pixel of the result is the mean of the pixels that it covers.
AtlasGlyph GlyphAtlas::RenderColourGlyph(FT_Face file, std::uint32_t glyph, int pixels) {
  AtlasGlyph result;
  if (FT_Select_Size(file, 0) || FT_Load_Glyph(file, glyph, FT_LOAD_COLOR)) return result;
  const FT_Bitmap& drawn = file->glyph->bitmap;
  if (drawn.pixel_mode != FT_PIXEL_MODE_BGRA || drawn.width == 0 || drawn.rows == 0) return result;
  const float scale = static_cast<float>(pixels) / static_cast<float>(file->size->metrics.y_ppem);
  const auto scaled = [scale](auto length) {
    return static_cast<int>(std::lround(scale * static_cast<float>(length)));
  };
  const int width = static_cast<int>(drawn.width), height = static_cast<int>(drawn.rows);
  result = {.width = std::max(1, scaled(width)),
            .height = std::max(1, scaled(height)),
            .left = scaled(file->glyph->bitmap_left),
            .top = -scaled(file->glyph->bitmap_top),
            .hasOwnColours = true};
  std::vector<std::uint32_t> colours;
  for (int y = 0; y < result.height; ++y) {
    for (int x = 0; x < result.width; ++x) {
      const int left = x * width / result.width, right = std::max(left + 1, (x + 1) * width / result.width);
      const int top = y * height / result.height,
                bottom = std::max(top + 1, (y + 1) * height / result.height);
      std::array<std::uint32_t, 4> sum{};  // blue, green, red, alpha
      for (int row = top; row < bottom; ++row)
        for (int i = 4 * left; i < 4 * right; ++i)
          sum[static_cast<std::size_t>(i % 4)] += drawn.buffer[row * drawn.pitch + i];
      const auto count = static_cast<std::uint32_t>((right - left) * (bottom - top)),
                 alpha = std::max(sum[3], 1u);
      const auto channel = [&](std::size_t i) { return std::min(255u, sum[i] * 255 / alpha); };
      colours.push_back(sum[3] / count << 24 | channel(2) << 16 | channel(1) << 8 | channel(0));
    }
  }
  AddToPage(result, colours);
  return result;
}

AtlasGlyph GlyphAtlas::Render(FT_Face file, std::uint32_t glyph, int pixels, int outline) {
  if (!FT_IS_SCALABLE(file)) return outline > 0 ? AtlasGlyph() : RenderColourGlyph(file, glyph, pixels);
  AtlasGlyph result;
  FT_Glyph shape;
  if (FT_Set_Pixel_Sizes(file, 0, static_cast<FT_UInt>(pixels)) ||
      FT_Load_Glyph(file, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(file->glyph, &shape))
    return result;
  if (outline > 0) {
    FT_Stroker_Set(m_stroker, outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&shape, m_stroker, 0, 1);
  }
  if (!FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, 1)) {
    const auto* drawn = reinterpret_cast<const FT_BitmapGlyphRec*>(shape);
    result.width = static_cast<int>(drawn->bitmap.width);
    result.height = static_cast<int>(drawn->bitmap.rows);
    result.left = drawn->left;
    result.top = -drawn->top;
    std::vector<std::uint32_t> coverage;
    coverage.reserve(static_cast<std::size_t>(result.width * result.height));
    for (int y = 0; y < result.height; ++y)
      for (int x = 0; x < result.width; ++x)
        coverage.push_back(kTransparentWhite |
                           static_cast<std::uint32_t>(drawn->bitmap.buffer[y * drawn->bitmap.pitch + x])
                               << 24);
    if (!coverage.empty()) AddToPage(result, coverage);
  }
  FT_Done_Glyph(shape);
  return result;
}

/// Copies a glyph into a texture. The glyphs are arranged in rows, one clear pixel apart.
void GlyphAtlas::AddToPage(AtlasGlyph& glyph, const std::vector<std::uint32_t>& pixels) {
  if (glyph.width + 2 > kPageSidePixels || glyph.height + 2 > kPageSidePixels) return;
  if (m_nextX + glyph.width + 1 > kPageSidePixels) {
    m_nextX = 1;
    m_nextY += m_rowHeight + 1;
    m_rowHeight = 0;
  }
  if (m_pages.empty() || m_nextY + glyph.height + 1 > kPageSidePixels) {
    auto page = m_target.CreateTexture(
        {kPageSidePixels, kPageSidePixels,
         std::vector<std::uint32_t>(static_cast<std::size_t>(kPageSidePixels) * kPageSidePixels,
                                    kTransparentWhite)});
    if (!page) return;
    m_pages.push_back(std::move(page));
    m_nextX = m_nextY = 1;
    m_rowHeight = 0;
  }
  glyph.texture = m_pages.back().get();
  glyph.x = m_nextX;
  glyph.y = m_nextY;
  const SDL_Rect area{glyph.x, glyph.y, glyph.width, glyph.height};
  m_target.UpdateTexture(*m_pages.back(), area, pixels.data());
  m_nextX += glyph.width + 1;
  m_rowHeight = std::max(m_rowHeight, glyph.height);
}

}  // namespace Engine
