#include "engine/draw/glyph_atlas.h"

#include <ft2build.h>
#include <SDL.h>

#include <stdexcept>

#include "engine/draw/fonts.h"
#include "engine/draw/sdl_shapes.h"
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

namespace Engine {

static constexpr std::size_t kMostPages = 8;  // 4 MB each

GlyphAtlas::GlyphAtlas(SDL_Renderer* renderer) : m_renderer(renderer) {
  if (FT_Init_FreeType(&m_library) || FT_Stroker_New(m_library, &m_stroker))
    throw std::runtime_error("FreeType does not start");
}

GlyphAtlas::~GlyphAtlas() {
  Clear();
  FT_Stroker_Done(m_stroker);
  FT_Done_FreeType(m_library);  // closes the faces, too
}

void GlyphAtlas::Clear() {
  for (SDL_Texture* page : m_pages) SDL_DestroyTexture(page);
  m_pages.clear();
  m_glyphs.clear();
}

void GlyphAtlas::Tidy() {
  if (m_pages.size() > kMostPages) Clear();
}

const GlyphAtlas::OpenFace& GlyphAtlas::Open(const Face& face) {
  const auto [slot, isNew] = m_faces.try_emplace(&face, OpenFace{nullptr, m_faces.size()});
  if (isNew && FT_New_Face(m_library, face.file.c_str(), face.index, &slot->second.file))
    slot->second.file = nullptr;
  return slot->second;
}

const AtlasGlyph& GlyphAtlas::Get(const Face& face, std::uint32_t glyph, int pixels, int outline) {
  const OpenFace& open = Open(face);
  const std::uint64_t key = glyph | static_cast<std::uint64_t>(pixels) << 20 |
                            static_cast<std::uint64_t>(outline) << 34 | open.number << 48;
  const auto [slot, isNew] = m_glyphs.try_emplace(key);
  if (isNew && open.file) slot->second = Render(open.file, glyph, pixels, outline);
  return slot->second;
}

AtlasGlyph GlyphAtlas::Render(FT_Face file, std::uint32_t glyph, int pixels, int outline) {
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
    if (result.width > 0 && result.height > 0) Place(result, drawn->bitmap.buffer, drawn->bitmap.pitch);
  }
  FT_Done_Glyph(shape);
  return result;
}

/// Letters stand in rows, one clear pixel apart.
void GlyphAtlas::Place(AtlasGlyph& glyph, const unsigned char* coverage, int pitch) {
  static constexpr std::uint32_t kClearWhite = 0x00FFFFFF;
  if (glyph.width + 2 > kSide || glyph.height + 2 > kSide) return;
  if (m_x + glyph.width + 1 > kSide) {
    m_x = 1;
    m_y += m_rowHeight + 1;
    m_rowHeight = 0;
  }
  if (m_pages.empty() || m_y + glyph.height + 1 > kSide) {
    SDL_Texture* page =
        SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, kSide, kSide);
    if (!page) return;
    const std::vector<std::uint32_t> clear(static_cast<std::size_t>(kSide) * kSide, kClearWhite);
    SDL_UpdateTexture(page, nullptr, clear.data(), kSide * 4);
    SDL_SetTextureBlendMode(page, SDL_BLENDMODE_BLEND);
    Number(page, false);
    m_pages.push_back(page);
    m_x = m_y = 1;
    m_rowHeight = 0;
  }
  std::vector<std::uint32_t> pixels;
  pixels.reserve(static_cast<std::size_t>(glyph.width * glyph.height));
  for (int y = 0; y < glyph.height; ++y)
    for (int x = 0; x < glyph.width; ++x)
      pixels.push_back(kClearWhite | static_cast<std::uint32_t>(coverage[y * pitch + x]) << 24);
  glyph.texture = m_pages.back();
  glyph.x = m_x;
  glyph.y = m_y;
  const SDL_Rect place{glyph.x, glyph.y, glyph.width, glyph.height};
  SDL_UpdateTexture(glyph.texture, &place, pixels.data(), glyph.width * 4);
  m_x += glyph.width + 1;
  m_rowHeight = std::max(m_rowHeight, glyph.height);
}

}  // namespace Engine
