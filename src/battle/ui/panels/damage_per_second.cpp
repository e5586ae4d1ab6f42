#include "battle/ui/battle_widget.h"
#include "battle/ui/results/ui_battle_stat_item.h"

namespace Viza {

/// Shows the current damage per second to a side's monsters, in a label among its child objects. In games
/// with a partner, includes the damage to the other side's monsters.
class DamagePerSecond : public PlayerWidget {
 public:
  void OnEnabled() override { StartRoutine(Measure()); }

 private:
  /// Updates the label only now and then, so that the player can read the number.
  Routine Measure() {
    while (true) {
      std::int64_t damage = 0;
      if (Player* player = GetPlayer()) {
        const int now = player->battle.GSM->GameTimestamp();
        damage = player->MonsterManager.DPSCalculator.GetDPS(now);
        if (player->battle.IsCoopLike()) damage += player->other->MonsterManager.DPSCalculator.GetDPS(now);
      }
      Object().GetHereOrBelow<Label>()->text = UIBattleStatItem::ToShortText(damage) + "/s";
      co_await Seconds{0.3f};
    }
  }
  COMPONENT(DamagePerSecond, PlayerWidget)
};
REGISTER_COMPONENT(DamagePerSecond);

}  // namespace Viza
