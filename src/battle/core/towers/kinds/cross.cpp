#include "battle/core/towers/kinds/cross_tower.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Gets stronger if a diagonal through it is filled with Crosses.
class Cross : public CrossTower {
 public:
  Cross() : CrossTower(Tuning().towers.cross) {}

 private:
  /// Whether a diagonal through the die is filled with Crosses. `slope` is the change of the column from one
  /// row to the next: 1 or -1.
  bool IsDiagonalFilled(int slope) const {
    for (int row = 0; row < Constants::vizaFieldRow; ++row)
      if (!FindSameTypeAt(row, fieldPosition.y + slope * (row - fieldPosition.x))) return false;
    return true;
  }
  bool IsFirstLineFilled() const override { return IsDiagonalFilled(-1); }
  bool IsSecondLineFilled() const override { return IsDiagonalFilled(1); }
  bool HasDamageBonus() const override { return hasFirstLine || hasSecondLine; }
  bool HasSpeedBonus() const override { return hasFirstLine && hasSecondLine; }
};
const TowerFactory::Registration<Cross> s_cross{VizaType::Cross};

}  // namespace
}  // namespace Viza
