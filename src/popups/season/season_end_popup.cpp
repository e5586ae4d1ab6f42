/*
 * Writes a season's points and position into two labels, and closes itself at once for a result
 * below one point.
 */
#include "popups/season/season_end_popup.h"

#include "engine/format.h"
#include "records/player_season.h"

namespace Viza {

REGISTER_COMPONENT(SeasonEndPopup);

void SeasonEndPopup::SetData(const PlayerSeasonResult& data) {
  trophyLabel->text = ToText(data.Point, "N0");
  rankLabel->text = ToText(data.Position);
  if (data.Point < 1) Close();
}

void SeasonEndPopup::Preview() { SetData({.Point = 5'240, .Position = 12'345}); }

}  // namespace Viza
