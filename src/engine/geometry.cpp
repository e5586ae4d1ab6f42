#include "engine/geometry.h"

#include <stdexcept>
#include <string>

#include "engine/read_number.h"

namespace Engine {

Vec2 Vec2::FromText(std::string_view text) {
  const std::size_t blank = std::min(text.find(' '), text.size());
  const auto first = ReadNumber<float>(text.substr(0, blank));
  const auto second = ReadNumber<float>(text.substr(std::min(blank + 1, text.size())));
  if (!first || !second) throw std::runtime_error("expected two numbers, not " + std::string(text));
  return {*first, *second};
}

}  // namespace Engine
