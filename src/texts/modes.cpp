/*
 * Maps a game mode to its title in the current language. Modes without a title here get the result
 * of ToText, so the function returns a string instead of a view.
 */
#include "texts/modes.h"

#include "engine/format.h"
#include "rules/battles/battle_types.h"

namespace Viza {

std::string Texts::GetGameModeString(GameMode mode) {
  switch (mode) {
    case GameMode::Battle:
      return std::string(popupPreMatchingTitleBattleMode());
    case GameMode::Coop:
      return std::string(popupPreMatchingTitleCoopMode());
    case GameMode::Mirror:
      return std::string(mirrorMode());
    case GameMode::Dungeon:
      return std::string(dungeon());
    default:
      return ToText(mode);
  }
}

}  // namespace Viza
