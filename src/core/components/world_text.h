#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// A number in few characters, never rounded up: 999, 12K, 1.2M, 3.4B, 5.6T.
std::string ShortNumber(std::int64_t number);

/// A number in the field, drawn from digit pictures in one go: hundreds of them change in each frame.
class WorldText : public SortedGraphic {
 public:
  float height = 40;    // of its letters, in canvas units
  bool golden = false;  // for what deserves it: its pictures have a colour of their own

  /// In few characters, like 12K.
  void SetNumber(std::int64_t number, char sign = 0);
  void Clear() { m_count = 0; }
  void Draw(Painter& painter) override;

 private:
  std::array<std::uint8_t, 8> m_letters{};  // places in the list of pictures
  std::size_t m_count = 0;
  COMPONENT(WorldText, SortedGraphic, height, golden)
};

}  // namespace Viza
