#include "engine/draw/gpu_render_target.h"

#include <gtest/gtest.h>
#include <SDL.h>

#include "engine/draw/painter.h"

namespace Engine {
namespace {

/// Returns the picture that `paint` draws, `side` pixels wide and high. SDL's software renderer draws into
/// memory here, but is used like the renderer of a graphics card.
Bitmap PaintedBitmap(int side, const std::function<void(GpuRenderTarget&)>& paint) {
  Bitmap screen{side, side, std::vector<std::uint32_t>(static_cast<std::size_t>(side * side))};
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(screen.pixels.data(), side, side, 32, side * 4,
                                                            SDL_PIXELFORMAT_ARGB8888);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
  {
    GpuRenderTarget target(renderer);
    paint(target);
    SDL_RenderFlush(renderer);
  }
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(surface);
  return screen;
}

TEST(GpuRenderTargetTest, ThinLinesSurviveDownscaling) {
  Bitmap lines{64, 64, {}};
  for (int i = 0; i < 64 * 64; ++i) lines.pixels.push_back(i % 4 == 1 ? 0xFFFFFFFF : 0xFF000000);
  const Bitmap screen = PaintedBitmap(16, [&](GpuRenderTarget& target) {
    const auto texture = target.CreateTexture(lines);
    const SDL_Color white{255, 255, 255, 255};
    target.Paint({.kind = DrawCommand::Kind::Picture,
                  .texture = texture.get(),
                  .sourceRect = texture->FullRect(),
                  .corners = {Vec2{0, 0}, {16, 0}, {0, 16}, {16, 16}},
                  .colours = {white, white, white, white}},
                 {0, 0, 16, 16});
  });
  for (const std::uint32_t pixel : screen.pixels)
    ASSERT_NEAR(pixel & 255, 64, 2) << "a quarter of the picture is white";
}

TEST(GpuRenderTargetTest, PanelOutlinesHaveAnEvenThickness) {
  constexpr float kScale = 0.4f;
  const Sprite panel("panel/card");
  const Bitmap screen = PaintedBitmap(120, [&](GpuRenderTarget& target) {
    Painter painter(target);
    painter.Paint([&] {
      painter.SetState({.transform = {kScale, 0, 0, -kScale, 0, 120}});
      painter.DrawSliced(panel, {0, 0, 300, 300}, Colour());
    });
  });
  const int corner = static_cast<int>(panel.SliceEdges().top * kScale) - 1, between = corner + 4;
  for (int x = 0; x < 12; ++x) {
    const auto blue = [&](int y) {
      return static_cast<int>(screen.pixels[static_cast<std::size_t>(y * 120 + x)] & 255);
    };
    EXPECT_NEAR(blue(corner), blue(between), 8) << x;
  }
}

TEST(GpuRenderTargetTest, RepaintingAFrameDoesNotChangeIt) {
  const Sprite panel("panel/card");
  const auto picture = [&](bool again) {
    return PaintedBitmap(120, [&](GpuRenderTarget& target) {
      Painter painter(target);
      painter.BeginFrame(Colour());
      painter.Paint([&] { painter.DrawSliced(panel, {10, 10, 100, 100}, Colour()); });
      if (!again) return;
      target.Paint({.kind = DrawCommand::Kind::Rectangle, .colours = {SDL_Color{255, 0, 0, 255}}},
                   {0, 0, 120, 120});
      painter.RepaintAll();
    });
  };
  EXPECT_EQ(picture(true).pixels, picture(false).pixels);
}

}  // namespace
}  // namespace Engine
