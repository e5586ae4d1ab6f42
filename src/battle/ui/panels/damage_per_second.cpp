#include "battle/ui/battle_widget.h"
#include "battle/ui/results/ui_battle_stat_item.h"

namespace Viza {

/// What is done to a side's monsters at the moment, in the label below it. Partners share one path: there it
/// is what both do together.
class DamagePerSecond : public SideWidget {
 public:
  void OnEnabled() override { Start(Measure()); }

 private:
  /// Now and then: numbers that change in each frame cannot be read.
  Routine Measure() {
    while (true) {
      std::int64_t damage = 0;
      if (Player* player = GetPlayer()) {
        const int now = player->battle.GSM->GameTimestamp();
        damage = player->MonsterManager.DPSCalculator.GetDPS(now);
        if (player->battle.IsCoopLike()) damage += player->other->MonsterManager.DPSCalculator.GetDPS(now);
      }
      Object().GetBelow<Label>()->text = UIBattleStatItem::ToShortText(damage) + "/s";
      co_await Seconds{0.3f};
    }
  }
  COMPONENT(DamagePerSecond, SideWidget)
};
REGISTER_COMPONENT(DamagePerSecond);

}  // namespace Viza
