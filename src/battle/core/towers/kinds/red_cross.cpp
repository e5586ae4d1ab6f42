#include "battle/core/towers/kinds/cross_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots faster if its row is filled with its kind, and does more damage if its column is.
class RedCross : public CrossTower {
 public:
  RedCross() : CrossTower(Tuning().towers.redCross) {}

 private:
  bool CheckFirstLine() const override {
    return CheckLine([this](FieldPosition at) { return at.x == fieldPosition.x; });
  }
  bool CheckSecondLine() const override {
    return CheckLine([this](FieldPosition at) { return at.y == fieldPosition.y; });
  }
  template <class IsOnLine>
  bool CheckLine(const IsOnLine& isOnLine) const {
    return std::ranges::all_of(player->VizaField.VizaSlots(), [&](const VizaField::Slot& slot) {
      return !isOnLine(slot.position) || SameTypeAt(slot.position);
    });
  }
  bool HasMoreDamage() const override { return isSecondLine; }
  bool IsFaster() const override { return isFirstLine; }
};
const TowerFactory::Entry<RedCross> s_redCross{VizaType::RedCross};

}  // namespace
}  // namespace Viza
