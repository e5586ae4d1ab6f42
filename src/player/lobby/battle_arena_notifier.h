#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/event.h"
#include "engine/world.h"
#include "records/leaderboard_records.h"
#include "rules/time_helper.h"

namespace Viza {

/// A row of the player's leaderboard group, as the service sends it.
struct GroupLeaderboardRow {
  int position = 0, point = 0;
  std::string name, country, purchased, is_player;
  int start_point = 0;
  std::int64_t registered_time = 0;
  std::string playfab_id, clan_name;
  int clan_emblem_index = 0;
  std::string clan_emblem_color;
};
BOOST_DESCRIBE_STRUCT(GroupLeaderboardRow, (),
                      (position, point, name, country, purchased, is_player, start_point, registered_time,
                       playfab_id, clan_name, clan_emblem_index, clan_emblem_color))

/// Ranks the player's group of the battle arena, and tells when the player has gained there.
namespace BattleArenaNotifier {

struct BattleArenaData {
  std::vector<LeaderboardPlayer> Players;  // the best first
  std::optional<LeaderboardPlayer> Player;
};

/// The player's row, the rival just ahead or null, and the period's end.
inline const PerWorld<Event<const LeaderboardPlayer&, const LeaderboardPlayer*, DateTime>>
    OnLocalLeaderboardChanged;

BattleArenaData ToBattleArenaData(std::vector<GroupLeaderboardRow> rows);

}  // namespace BattleArenaNotifier
}  // namespace Viza
