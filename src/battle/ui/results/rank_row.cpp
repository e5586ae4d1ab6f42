#include "battle/ui/results/rank_row.h"

#include "core/images/picture_names.h"
#include "engine/format.h"
#include "engine/string_utils.h"
#include "records/leaderboard_records.h"

namespace Viza {

REGISTER_COMPONENT(RankRow);

void RankRow::SetData(const LeaderboardPlayer& player) {
  flag->sprite = PictureNames::Flag(ToLower(player.country));
  rankText->text = ToText(player.position + 1, "N0");
  playerName->text = player.name;
  point->text = ToText(player.point, "N0");
}

}  // namespace Viza
