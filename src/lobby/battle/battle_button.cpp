#include "lobby/battle/battle_button.h"

#include "core/objects/engine_extensions.h"
#include "player/player_data.h"
#include "rules/battles/battle_rule.h"
#include "texts/modes.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(BattleButton);

void BattleButton::Setup() {
  const PlayerData& player = PlayerData::instance();
  const int streak = player.WinStreak();
  Show(streak, BattleRule::GetStreakTrophy(player.BattleTrophy(), streak + 1));
}

void BattleButton::Show(int streak, int bonus) {
  const bool hasWinStreak = streak >= 2;
  EngineExtensions::SetActiveSafetly(normalObj, !hasWinStreak);
  EngineExtensions::SetActiveSafetly(streakObject, hasWinStreak);
  battleLabel->text = Texts::battleButtonText();
  streakBattleText->text = Texts::RemoveLineFeed(Texts::battleButtonText());
  streakLabel->text = std::to_string(streak);
  streakBonusLabel->text = "+ " + std::to_string(bonus);
}

void BattleButton::Preview() { Show(3, 6); }

}  // namespace Viza
