#include "battle/ui/results/ui_battle_stat_panel.h"

#include "battle/core/battle.h"
#include "battle/ui/results/ui_battle_stat_result.h"
#include "core/images/picture_names.h"
#include "engine/format.h"
#include "texts/battle.h"

namespace Viza {

REGISTER_COMPONENT(UIBattleStatPanel);

std::int64_t UIBattleStatPanel::GetValue(const Player& player, int slot, BattleStatMode mode) {
  return mode == BattleStatMode::Damage ? player.HandDamageDealt.At(slot) : player.HandKillCount.At(slot);
}

void UIBattleStatPanel::Setup(BattleStatMode mode, const Player& player, std::int64_t highest) {
  board->sprite = player.IsPlayerSelf() ? "board/mine" : "board/theirs";
  nickName->text = player.GetNickName();
  criticalText->text =
      Format("{0} {1}: {2}%", Texts::criticalText(), Texts::damageText(), int{player.CriticalDamage});
  if (player.KingType != KingTowerType::None) king->sprite = PictureNames::King(player.KingType);
  for (std::size_t i = 0; i < statItems.size(); ++i) {
    const int slot = static_cast<int>(i);
    statItems[i]->Setup(player.GetVizaType(slot), highest, GetValue(player, slot, mode),
                        player.HandPowerUp.At(slot));
  }
}

void UIBattleStatPanel::ShowOutcome(bool hasWon, bool hasLost) {
  winObject->SetActive(hasWon);
  loseObject->SetActive(hasLost);
}

void UIBattleStatPanel::ShowExample() {
  criticalText->text = Format("{0} {1}: {2}%", Texts::criticalText(), Texts::damageText(), 1234);
  for (std::size_t i = 0; i < statItems.size(); ++i)
    statItems[i]->Setup(static_cast<VizaType>(i + 9), 23'456, 23'456 / static_cast<std::int64_t>(i + 1),
                        static_cast<int>(i));
}

}  // namespace Viza
