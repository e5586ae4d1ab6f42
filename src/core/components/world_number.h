#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// Returns the number in few characters, rounded down: 999, 12K, 1.2M, 3.4B, 5.6T.
std::string ShortNumber(std::int64_t number);

/// A number on the battle field. It is drawn directly from digit pictures, because many numbers may change in
/// each frame.
class WorldNumber : public SortedGraphic {
 public:
  float height = 40;    // height of the digits
  bool golden = false;  // uses the golden digits instead of the white ones

  /// Shows the number as ShortNumber returns it, such as 12K. `sign` can be '+'.
  void SetNumber(std::int64_t number, char sign = 0);
  void Clear() { m_characterCount = 0; }
  void Draw(Painter& painter) override;

 private:
  std::array<std::uint8_t, 8> m_pictureIndexes{};  // indexes into the list of pictures
  std::size_t m_characterCount = 0;
  COMPONENT(WorldNumber, SortedGraphic, height, golden)
};

}  // namespace Viza
