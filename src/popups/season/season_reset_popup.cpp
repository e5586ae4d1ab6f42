/*
 * Writes the trophy counts from before and after a reset into two labels, as SetData() receives
 * them, without computing either.
 */
#include "popups/season/season_reset_popup.h"

#include "engine/format.h"
#include "records/player_season.h"

namespace Viza {

REGISTER_COMPONENT(SeasonResetPopup);

void SeasonResetPopup::SetData(const PlayerSeasonResetData& data) {
  preTrophyLabel->text = ToText(data.PreTrophy, "N0");
  resetTrophyLabel->text = ToText(data.ResetTrophy, "N0");
}

void SeasonResetPopup::Preview() { SetData({.PreTrophy = 5'240, .ResetTrophy = 4'000}); }

}  // namespace Viza
