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
  static bool IsSupported(SDL_Renderer* renderer);
  ~GpuRenderTarget() override;
  SDL_Point Size() override;
  bool KeepsLastFrame() const override { return false; }
  std::unique_ptr<Texture> CreateTexture(Bitmap bitmap) override;
  void UpdateTexture(Texture& texture, const SDL_Rect& part, const std::uint32_t* pixels) override;
  void Paint(const DrawCommand& command, const SDL_Rect& visibleArea) override;

 private:
  void PaintTriangles(const DrawCommand& command);
  bool TryPrepareGroupTexture();
  void PaintGroup(std::uint8_t alpha, const SDL_Rect& visibleArea);

  SDL_Renderer* m_renderer;
  SDL_Texture* m_groupTexture = nullptr;
};

}  // namespace Engine
