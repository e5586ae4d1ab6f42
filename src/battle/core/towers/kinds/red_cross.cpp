#include "battle/core/towers/kinds/cross_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots faster if its row is filled with its kind, and does more damage if its column is.
class RedCross : public CrossTower {
 public:
  RedCross() : CrossTower(Tuning().towers.redCross) {}

 private:
  bool IsFirstLineFilled() const override {
    return IsLineFilled([this](FieldPosition at) { return at.x == fieldPosition.x; });
  }
  bool IsSecondLineFilled() const override {
    return IsLineFilled([this](FieldPosition at) { return at.y == fieldPosition.y; });
  }
  template <class IsOnLine>
  bool IsLineFilled(const IsOnLine& isOnLine) const {
    return std::ranges::all_of(player->VizaField.VizaSlots(), [&](const VizaField::Slot& slot) {
      return !isOnLine(slot.position) || FindSameTypeAt(slot.position);
    });
  }
  bool HasDamageBonus() const override { return hasSecondLine; }
  bool HasSpeedBonus() const override { return hasFirstLine; }
};
const TowerFactory::Registration<RedCross> s_redCross{VizaType::RedCross};

}  // namespace
}  // namespace Viza
