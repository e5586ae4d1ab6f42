#include "engine/draw/card_sheet.h"

#include <gtest/gtest.h>
#include <SDL.h>

namespace Engine {
namespace {

/// SDL's own renderer paints in memory here, but is used like one of a card.
TEST(CardSheetTest, ThinLinesStayWhenAPictureIsShownMuchSmaller) {
  Bitmap lines{64, 64, {}};
  for (int i = 0; i < 64 * 64; ++i) lines.pixels.push_back(i % 4 == 1 ? 0xFFFFFFFF : 0xFF000000);
  Bitmap screen{16, 16, std::vector<std::uint32_t>(16 * 16)};
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(screen.pixels.data(), 16, 16, 32, 16 * 4, SDL_PIXELFORMAT_ARGB8888);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
  {
    CardSheet sheet(renderer);
    const auto texture = sheet.Make(lines);
    const SDL_Color white{255, 255, 255, 255};
    sheet.Paint({.kind = Stroke::Kind::Picture,
                 .texture = texture.get(),
                 .source = texture->Whole(),
                 .corners = {Vec2{0, 0}, {16, 0}, {0, 16}, {16, 16}},
                 .colours = {white, white, white, white}},
                {0, 0, 16, 16});
    SDL_RenderFlush(renderer);
  }
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(surface);
  for (const std::uint32_t pixel : screen.pixels) ASSERT_NEAR(pixel & 255, 64, 2) << "a quarter is white";
}

}  // namespace
}  // namespace Engine
