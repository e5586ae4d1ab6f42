#pragma once
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/render_target.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct FT_StrokerRec_;

namespace Engine {

struct FontFace;

/// The area of a glyph in its texture, and its offset from the pen, in pixels (y down).
struct AtlasGlyph {
  const Texture* texture = nullptr;  // null if there is nothing to draw, as for a space
  int x = 0, y = 0, width = 0, height = 0;
  int left = 0, top = 0;
  bool hasOwnColours = false;  // such as an emoji
};

/// Renders glyphs when they are first needed, and collects them in a few textures. Glyphs are white, except
/// for emojis.
class GlyphAtlas {
 public:
  static constexpr int kPageSidePixels = 1024;  // side length of a texture
  static constexpr int kMaxGlyphPixels = 512;   // larger glyphs are enlarged from this size

  explicit GlyphAtlas(RenderTarget& target);
  ~GlyphAtlas();
  GlyphAtlas(const GlyphAtlas&) = delete;
  GlyphAtlas& operator=(const GlyphAtlas&) = delete;

  /// Returns the glyph at a font size of `pixels`. `outline` makes it larger on each side, in quarter pixels.
  /// Outlines of emojis are empty.
  const AtlasGlyph& GetOrRender(const FontFace& face, std::uint32_t glyph, int pixels, int outline);
  /// Called once per frame. Clears the atlas when texts of many sizes have filled it.
  void ClearIfFull();

 private:
  struct LoadedFace {
    FT_FaceRec_* freeTypeFace;  // null if the file can't be read
    std::uint64_t id;
  };
  const LoadedFace& Open(const FontFace& face);
  AtlasGlyph Render(FT_FaceRec_* file, std::uint32_t glyph, int pixels, int outline);
  AtlasGlyph RenderColourGlyph(FT_FaceRec_* file, std::uint32_t glyph, int pixels);
  void AddToPage(AtlasGlyph& glyph, const std::vector<std::uint32_t>& pixels);

  RenderTarget& m_target;
  FT_LibraryRec_* m_library = nullptr;
  FT_StrokerRec_* m_stroker = nullptr;
  std::unordered_map<const FontFace*, LoadedFace> m_loadedFaces;
  std::unordered_map<std::uint64_t, AtlasGlyph> m_glyphs;
  std::vector<std::unique_ptr<Texture>> m_pages;
  // Next glyph's position on the last page, and the height of its row.
  int m_nextX = 1, m_nextY = 1, m_rowHeight = 0;
};

}  // namespace Engine
