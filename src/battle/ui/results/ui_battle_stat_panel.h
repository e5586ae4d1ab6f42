#pragma once
#include <vector>

#include "battle/ui/results/ui_battle_stat_item.h"

namespace Viza {

class Player;
enum class BattleStatMode;

/// One player's side of the statistics.
class UIBattleStatPanel : public Component {
 public:
  static std::int64_t GetValue(const Player& player, int slot, BattleStatMode mode);
  void Setup(BattleStatMode mode, const Player& player, std::int64_t highest);
  void ShowOutcome(bool hasWon, bool hasLost);
  void ShowExample();  // shows example values in the preview of UIBattleStatResult

 private:
  std::vector<Ref<UIBattleStatItem>> statItems;
  Ref<SceneObject> winObject, loseObject;
  Ref<Label> nickName, criticalText;
  Ref<Image> board, king;
  COMPONENT(UIBattleStatPanel, Component, statItems, winObject, loseObject, nickName, criticalText, board,
            king)
};

}  // namespace Viza
