#include "battle/ui/battle_widget.h"
#include "battle/ui/results/ui_battle_stat_item.h"

namespace Viza {

/// What a side's towers do to its monsters at the moment, in the label below it.
class DamagePerSecond : public SideWidget {
 public:
  void OnEnabled() override { Start(Measure()); }

 private:
  /// Now and then: numbers that change in each frame cannot be read.
  Routine Measure() {
    while (true) {
      std::int64_t damage = 0;
      if (Player* player = GetPlayer())
        damage = player->MonsterManager.DPSCalculator.GetDPS(player->battle.GSM->GameTimestamp());
      Object().GetBelow<Label>()->text = UIBattleStatItem::ToShortText(damage) + "/s";
      co_await Seconds{0.3f};
    }
  }
  COMPONENT(DamagePerSecond, SideWidget)
};
REGISTER_COMPONENT(DamagePerSecond);

}  // namespace Viza
