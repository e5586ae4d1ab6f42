#include "battle/core/towers/kinds/combo_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Gets stronger with merges on its owner's board.
class ComboII : public ComboTower<ConstantsComboIIFactor> {
 public:
  ComboII() : ComboTower(Tuning().towers.comboii) {}

 private:
  int Counter() const override { return player->ComboII; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::DamagePerStack, DamagePerCombo(), Unit::Integer);
  }
};
const TowerFactory::Registration<ComboII> s_comboII{VizaType::ComboII};

}  // namespace
}  // namespace Viza
