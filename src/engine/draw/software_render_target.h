#pragma once
#include "engine/draw/render_target.h"
#include "engine/draw/rotation.h"

union pixman_image;

namespace Engine {

/// Paints with the processor, into memory.
class SoftwareRenderTarget : public RenderTarget {
 public:
  explicit SoftwareRenderTarget(SDL_Point size) { m_screenLayer.Resize(size); }
  SDL_Point Size() override { return {m_screenLayer.bitmap.width, m_screenLayer.bitmap.height}; }
  void Resize(SDL_Point size) { m_screenLayer.Resize(size); }
  Bitmap& GetBitmap() { return m_screenLayer.bitmap; }
  bool KeepsLastFrame() const override { return true; }

  std::unique_ptr<Texture> CreateTexture(Bitmap bitmap) override;
  void UpdateTexture(Texture& texture, const SDL_Rect& part, const std::uint32_t* pixels) override;
  std::unique_ptr<Texture> CreateStretched(const Texture& texture, const SlicedSize& from,
                                           const SlicedSize& to) override;
  std::unique_ptr<Texture> CreateRotated(const Texture& texture, float degrees) override;
  void Paint(const DrawCommand& command, const SDL_Rect& visibleArea) override;

  struct Unref {
    void operator()(pixman_image* image) const;
  };
  using Image = std::unique_ptr<pixman_image, Unref>;

 private:
  struct Layer {
    Bitmap bitmap;
    Image image;
    void Resize(SDL_Point size);  // also clears the layer if its size changes
    PixelRows<std::uint32_t> RowsFrom(const SDL_Rect& part);
  };
  Layer& CurrentLayer() { return m_isInGroup ? m_groupLayer : m_screenLayer; }
  void BlendPart(PixelRows<const std::uint32_t> picture, const SDL_Rect& visibleArea, std::uint32_t colour);
  void PaintPicture(const DrawCommand& command, const SDL_Rect& visibleArea);
  void PaintRotated(RotatedPicture picture, const Affine& transform, SDL_Point visibleOffset,
                    const SDL_Rect& visibleArea, std::uint32_t colour);
  void PaintTriangles(const DrawCommand& command, const SDL_Rect& visibleArea);

  Layer m_screenLayer, m_groupLayer;
  Layer m_scratchLayer;  // a transformed picture or filled triangles, at their position on the screen
  // A row of a rotated picture, and the mask for triangles. They are members so that their memory is reused.
  std::vector<std::uint32_t> m_rotatedRow;
  std::vector<std::uint8_t> m_triangleMask;
  bool m_isInGroup = false;
};

}  // namespace Engine
