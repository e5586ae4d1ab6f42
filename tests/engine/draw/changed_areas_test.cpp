#include "engine/draw/changed_areas.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace Engine {
namespace {

/// A part of a stretched picture looks different from the same part of the whole, or vanishes.
TEST(ChangedAreas, PaintsAPictureThatMustStayWholeAtOnce) {
  const SDL_Rect panel{40, 70, 100, 400}, beside{200, 300, 60, 10}, far{500, 700, 10, 10};
  ChangedAreas areas;
  const auto paint = [&](std::uint64_t look) {
    areas.Begin(600, 1000);
    areas.Note(panel, 1);
    areas.KeepWhole(panel);
    areas.Note({130, 300, 80, 10}, look);  // a wider area than the panel's other rows
    areas.Note(beside, look);
    areas.Note(far, look);
    return areas.Find();
  };
  paint(1);
  EXPECT_TRUE(paint(1).empty());
  const std::vector<SDL_Rect> changed = paint(2);
  for (const SDL_Rect& part : {panel, beside, far}) {
    const auto touches = [&](const SDL_Rect& area) { return SDL_HasIntersection(&area, &part); };
    ASSERT_EQ(std::ranges::count_if(changed, touches), 1);
    const SDL_Rect area = *std::ranges::find_if(changed, touches);
    SDL_Rect both;
    SDL_UnionRect(&area, &part, &both);
    EXPECT_TRUE(SDL_RectEquals(&area, &both)) << part.x;
  }
  EXPECT_EQ(changed.size(), 2u) << "what lies apart is painted apart";
}

}  // namespace
}  // namespace Engine
