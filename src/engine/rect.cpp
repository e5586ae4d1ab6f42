/*
 * Parses alignments and margins from text, and throws if the expected words or numbers are
 * missing.
 */
#include "engine/rect.h"

#include <sstream>
#include <stdexcept>
#include <string>

namespace Engine {

Alignment Alignment::FromText(std::string_view words) {
  const auto has = [&](std::string_view word) { return words.find(word) != words.npos; };
  if (words != "centre" && !has("top") && !has("bottom") && !has("left") && !has("right"))
    throw std::runtime_error("expected centre, top, bottom, left or right, not " + std::string(words));
  // A direction that isn't named stays in the middle: "top" gives {0.5, 1} and "bottom-left" gives
  // {0, 0}.
  return {has("left") ? 0.0f : has("right") ? 1.0f : 0.5f, has("bottom") ? 0.0f : has("top") ? 1.0f : 0.5f};
}

Margins Margins::FromText(std::string_view numbers) {
  std::istringstream stream{std::string(numbers)};
  Margins m;
  // The order is that of the template, with bottom before right.
  if (!(stream >> m.left >> m.bottom >> m.right >> m.top))
    throw std::runtime_error("expected four numbers, not " + std::string(numbers));
  return m;
}

}  // namespace Engine
