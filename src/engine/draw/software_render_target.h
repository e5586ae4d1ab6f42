#pragma once
#include "engine/draw/render_target.h"
#include "engine/draw/rotation.h"

union pixman_image;

namespace Engine {

/// Paints with the processor, into memory.
class SoftwareRenderTarget : public RenderTarget {
 public:
  explicit SoftwareRenderTarget(SDL_Point size) { m_screen.Fit(size); }
  SDL_Point Size() override { return {m_screen.bitmap.width, m_screen.bitmap.height}; }
  void Resize(SDL_Point size) { m_screen.Fit(size); }
  Bitmap& Pixels() { return m_screen.bitmap; }
  bool Stays() const override { return true; }

  std::unique_ptr<Texture> Make(Bitmap bitmap) override;
  void Change(Texture& texture, const SDL_Rect& part, const std::uint32_t* pixels) override;
  std::unique_ptr<Texture> Stretch(const Texture& texture, const SlicedSize& from,
                                   const SlicedSize& to) override;
  std::unique_ptr<Texture> Turn(const Texture& texture, float degrees) override;
  void Paint(const DrawCommand& stroke, const SDL_Rect& seen) override;

  struct Unref {
    void operator()(pixman_image* image) const;
  };
  using Image = std::unique_ptr<pixman_image, Unref>;

 private:
  struct Layer {
    Bitmap bitmap;
    Image image;
    pixman_image* Fit(SDL_Point size);
    PixelRows<std::uint32_t> From(const SDL_Rect& part);
  };
  Layer& Target() { return m_isInGroup ? m_group : m_screen; }
  void BlendPart(PixelRows<const std::uint32_t> picture, const SDL_Rect& seen, std::uint32_t colour);
  void PaintPicture(const DrawCommand& stroke, const SDL_Rect& seen);
  void PaintTurned(Turned picture, const Affine& way, SDL_Point inside, const SDL_Rect& seen,
                   std::uint32_t colour);
  void PaintTriangles(const DrawCommand& stroke, const SDL_Rect& seen);

  Layer m_screen, m_group;
  Layer m_prepared;  // a transformed picture or filled triangles, at their position on the screen
  // A row of a rotated picture, and the mask for triangles. They are members so that their memory is reused.
  std::vector<std::uint32_t> m_row;
  std::vector<std::uint8_t> m_mask;
  bool m_isInGroup = false;
};

}  // namespace Engine
