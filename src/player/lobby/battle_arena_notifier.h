#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/event.h"
#include "engine/world.h"
#include "records/leaderboard_requests.h"
#include "rules/time_helper.h"

namespace Viza {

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
