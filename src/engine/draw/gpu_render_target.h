#pragma once
#include "engine/draw/render_target.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace Engine {

/// Paints with the graphics card.
class GpuRenderTarget : public RenderTarget {
 public:
  explicit GpuRenderTarget(SDL_Renderer* renderer) : m_renderer(renderer) {}
  /// Whether the graphics card can blend premultiplied colours.
  static bool IsFit(SDL_Renderer* renderer);
  ~GpuRenderTarget() override;
  SDL_Point Size() override;
  bool Stays() const override { return false; }
  std::unique_ptr<Texture> Make(Bitmap bitmap) override;
  void Change(Texture& texture, const SDL_Rect& part, const std::uint32_t* pixels) override;
  void Paint(const DrawCommand& stroke, const SDL_Rect& seen) override;

 private:
  void PaintTriangles(const DrawCommand& stroke);
  bool PrepareGroupTexture();
  void PaintGroup(std::uint8_t alpha, const SDL_Rect& seen);

  SDL_Renderer* m_renderer;
  SDL_Texture* m_group = nullptr;
};

}  // namespace Engine
