#include <gtest/gtest.h>

#include <random>

#include "engine/draw/software_render_target.h"

namespace Engine {
namespace {

constexpr SDL_Point kScreen{90, 70};

/// Paints random pictures at random positions: rotated, stretched and slanted.
class Turning : public testing::Test {
 protected:
  int Between(int low, int high) { return std::uniform_int_distribution(low, high)(m_random); }
  float Somewhere(float far) { return std::uniform_real_distribution(-far, far)(m_random); }
  std::unique_ptr<Texture> AnyPicture(bool isOpaque) {
    Bitmap bitmap{Between(1, 60), Between(1, 60), {}};
    for (int i = 0; i < bitmap.width * bitmap.height; ++i)
      bitmap.pixels.push_back(static_cast<std::uint32_t>(m_random()) | (isOpaque ? 0xFF000000 : 0));
    return SoftwareRenderTarget({1, 1}).Make(bitmap);
  }
  DrawCommand Placed(const Texture& picture, float reach) {
    const Vec2 first{Somewhere(100), Somewhere(100)}, right{Somewhere(reach), Somewhere(reach)},
        down{Somewhere(reach), Somewhere(reach)};
    const int x = Between(0, picture.width - 1), y = Between(0, picture.height - 1);
    DrawCommand stroke{.kind = DrawCommand::Kind::Picture,
                       .texture = &picture,
                       .source = {x, y, Between(1, picture.width - x), Between(1, picture.height - y)},
                       .corners = {first, first + right, first + down, first + right + down}};
    stroke.colours.fill({255, 255, 255, 255});
    return stroke;
  }
  static std::vector<std::uint32_t> Painted(const DrawCommand& stroke) {
    SoftwareRenderTarget sheet(kScreen);
    sheet.Paint({.kind = DrawCommand::Kind::Rectangle, .colours = {SDL_Color{20, 90, 160, 255}}}, kWhole);
    sheet.Paint(stroke, kWhole);
    return sheet.Pixels().pixels;
  }

 private:
  static constexpr SDL_Rect kWhole{0, 0, kScreen.x, kScreen.y};
  std::minstd_rand m_random{1};
};

/// SoftwareRenderTarget rotates pictures with its own code, which must produce the same pixels as Pixman. If
/// a picture is clipped by triangles, SoftwareRenderTarget uses Pixman. So this test compares each picture
/// with a clipped one. The triangle contains the whole screen, so nothing is cut off.
TEST_F(Turning, PaintsTheSamePixelsAsPixman) {
  int seen = 0;
  for (int i = 0; i < 600; ++i) {
    const auto picture = AnyPicture(i % 2);
    const DrawCommand turned = Placed(*picture, i % 3 ? 60 : 400);
    DrawCommand byPixman = turned;
    byPixman.kind = DrawCommand::Kind::Triangles;
    byPixman.triangles = {{-1, -1}, {200, -1}, {-1, 200}};
    const auto pixels = Painted(turned);
    ASSERT_EQ(pixels, Painted(byPixman)) << i;
    seen += pixels != Painted({.kind = DrawCommand::Kind::Rectangle});
  }
  EXPECT_GT(seen, 200);
}

/// A picture can be thinner than a pixel, for example when it begins to grow from nothing. It must not cover
/// more than a thin line.
TEST_F(Turning, HandlesPicturesThinnerThanAPixel) {
  const auto picture = AnyPicture(true);
  for (const float thickness : {0.0f, 1e-30f, 1e-6f, 1e-3f, 0.1f}) {
    for (const float length : {0.01f, 100.0f, 1e5f}) {
      DrawCommand stroke = Placed(*picture, 1);
      const Vec2 right{length, length / 3}, down{-thickness, thickness * 3};
      stroke.corners = {Vec2{10, 10}, Vec2{10, 10} + right, Vec2{10, 10} + down, Vec2{10, 10} + right + down};
      const auto pixels = Painted(stroke);
      const auto painted =
          std::ranges::count_if(pixels, [&](std::uint32_t pixel) { return pixel != pixels.back(); });
      EXPECT_LE(painted, 3 * kScreen.x) << "thickness " << thickness << ", length " << length;
    }
  }
}

}  // namespace
}  // namespace Engine
