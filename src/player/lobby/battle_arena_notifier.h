#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/event.h"
#include "engine/world.h"
#include "records/leaderboard_requests.h"
#include "rules/time_helper.h"

namespace Viza {

/// Ranks the players in the signed-in player's group of the battle arena. Raises an event when the lobby
/// should show the player's rank.
namespace BattleArenaNotifier {

struct BattleArenaData {
  std::vector<LeaderboardPlayer> Players;  // best first
  std::optional<LeaderboardPlayer> Player;
};

/// Arguments: the player's row, a rival ahead of them or null, and the time when the leaderboard ends.
inline const PerWorld<Event<const LeaderboardPlayer&, const LeaderboardPlayer*, DateTime>>
    OnLocalLeaderboardChanged;

/// Ranks the players, remembers the signed-in player's row and rival in PlayerCache, and raises the event if
/// the lobby should show them.
BattleArenaData ToBattleArenaData(std::vector<GroupLeaderboardRow> rows);

}  // namespace BattleArenaNotifier
}  // namespace Viza
