#include <gtest/gtest.h>

#include <random>

#include "engine/draw/software_render_target.h"

namespace Engine {
namespace {

constexpr SDL_Point kScreenSize{90, 70};

/// Paints random pictures at random positions: rotated, stretched and slanted.
class RotationTest : public testing::Test {
 protected:
  int RandomInt(int low, int high) { return std::uniform_int_distribution(low, high)(m_random); }
  float RandomOffset(float far) { return std::uniform_real_distribution(-far, far)(m_random); }
  std::unique_ptr<Texture> RandomPicture(bool isOpaque) {
    Bitmap bitmap{RandomInt(1, 60), RandomInt(1, 60), {}};
    for (int i = 0; i < bitmap.width * bitmap.height; ++i)
      bitmap.pixels.push_back(static_cast<std::uint32_t>(m_random()) | (isOpaque ? 0xFF000000 : 0));
    return SoftwareRenderTarget({1, 1}).CreateTexture(bitmap);
  }
  DrawCommand MakeRandomDrawCommand(const Texture& picture, float reach) {
    const Vec2 first{RandomOffset(100), RandomOffset(100)}, right{RandomOffset(reach), RandomOffset(reach)},
        down{RandomOffset(reach), RandomOffset(reach)};
    const int x = RandomInt(0, picture.width - 1), y = RandomInt(0, picture.height - 1);
    DrawCommand command{
        .kind = DrawCommand::Kind::Picture,
        .texture = &picture,
        .sourceRect = {x, y, RandomInt(1, picture.width - x), RandomInt(1, picture.height - y)},
        .corners = {first, first + right, first + down, first + right + down}};
    command.colours.fill({255, 255, 255, 255});
    return command;
  }
  static std::vector<std::uint32_t> PaintedPixels(const DrawCommand& command) {
    SoftwareRenderTarget target(kScreenSize);
    target.Paint({.kind = DrawCommand::Kind::Rectangle, .colours = {SDL_Color{20, 90, 160, 255}}},
                 kScreenRect);
    target.Paint(command, kScreenRect);
    return target.GetBitmap().pixels;
  }

 private:
  static constexpr SDL_Rect kScreenRect{0, 0, kScreenSize.x, kScreenSize.y};
  std::minstd_rand m_random{1};
};

/// SoftwareRenderTarget rotates pictures with its own code, which must produce the same pixels as Pixman. If
/// a picture is clipped by triangles, SoftwareRenderTarget uses Pixman. So this test compares each picture
/// with a clipped one. The triangle contains the whole screen, so nothing is cut off.
TEST_F(RotationTest, PaintsTheSamePixelsAsPixman) {
  int seen = 0;
  for (int i = 0; i < 600; ++i) {
    const auto picture = RandomPicture(i % 2);
    const DrawCommand turned = MakeRandomDrawCommand(*picture, i % 3 ? 60 : 400);
    DrawCommand pixmanCommand = turned;
    pixmanCommand.kind = DrawCommand::Kind::Triangles;
    pixmanCommand.triangles = {{-1, -1}, {200, -1}, {-1, 200}};
    const auto pixels = PaintedPixels(turned);
    ASSERT_EQ(pixels, PaintedPixels(pixmanCommand)) << i;
    seen += pixels != PaintedPixels({.kind = DrawCommand::Kind::Rectangle});
  }
  EXPECT_GT(seen, 200);
}

/// A picture can be thinner than a pixel, for example when it begins to grow from nothing. It must not cover
/// more than a thin line.
TEST_F(RotationTest, HandlesPicturesThinnerThanAPixel) {
  const auto picture = RandomPicture(true);
  for (const float thickness : {0.0f, 1e-30f, 1e-6f, 1e-3f, 0.1f}) {
    for (const float length : {0.01f, 100.0f, 1e5f}) {
      DrawCommand command = MakeRandomDrawCommand(*picture, 1);
      const Vec2 right{length, length / 3}, down{-thickness, thickness * 3};
      command.corners = {Vec2{10, 10}, Vec2{10, 10} + right, Vec2{10, 10} + down,
                         Vec2{10, 10} + right + down};
      const auto pixels = PaintedPixels(command);
      const auto paintedCount =
          std::ranges::count_if(pixels, [&](std::uint32_t pixel) { return pixel != pixels.back(); });
      EXPECT_LE(paintedCount, 3 * kScreenSize.x) << "thickness " << thickness << ", length " << length;
    }
  }
}

}  // namespace
}  // namespace Engine
