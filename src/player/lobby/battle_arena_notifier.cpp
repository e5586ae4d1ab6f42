#include "player/lobby/battle_arena_notifier.h"

#include <algorithm>

#include "player/changes/player_cache.h"
#include "player/player_data.h"

namespace Viza {

using BattleArenaNotifier::BattleArenaData;

static BattleArenaData RankPlayers(std::vector<GroupLeaderboardRow> rows) {
  std::ranges::stable_sort(rows, [](const GroupLeaderboardRow& a, const GroupLeaderboardRow& b) {
    return std::pair(b.point, a.registered_time) < std::pair(a.point, b.registered_time);
  });
  const PlayerData& data = PlayerData::instance();
  BattleArenaData arena;
  for (GroupLeaderboardRow& row : rows) {
    LeaderboardPlayer player{.position = static_cast<int>(arena.Players.size()),
                             .point = row.point,
                             .name = std::move(row.name),
                             .country = std::move(row.country),
                             .purchased = std::move(row.purchased),
                             .is_player = std::move(row.is_player),
                             .registered_time = row.registered_time,
                             .playfab_id = std::move(row.playfab_id),
                             .clanName = std::move(row.clan_name)};
    if (player.me()) {  // the local data may be newer than the row
      player.name = data.player.nickname;
      player.country = data.CountryCode();
      player.purchased = data.season.PassQuori ? "true" : "false";
      arena.Player = player;
    }
    arena.Players.push_back(std::move(player));
  }
  return arena;
}

/// Returns the first player with this number of points who is ranked above the signed-in player, or null.
static const LeaderboardPlayer* FindRivalWithPoints(const BattleArenaData& arena, int point) {
  for (const LeaderboardPlayer& player : arena.Players) {
    if (player.position >= arena.Player->position) break;
    if (player.point == point) return &player;
  }
  return nullptr;
}

BattleArenaData BattleArenaNotifier::ToBattleArenaData(std::vector<GroupLeaderboardRow> rows) {
  BattleArenaData arena = RankPlayers(std::move(rows));
  const DateTime end = PlayerData::instance().leaderboard.GetEndTime();
  const LeaderboardPlayer* rival = nullptr;
  if (arena.Player) {
    const LeaderboardPlayer& player = *arena.Player;
    PlayerCache& cache = PlayerCache::instance();
    const int lastPoint = std::exchange(cache.lastLocalLeaderboardPlayerWPoint, player.point);
    const DateTime lastEnd = std::exchange(cache.lastLocalLeaderboardEndTime, end);
    cache.lastLocalLeaderboardPlayer = player;
    const LeaderboardPlayer* rivalWithSamePoints = FindRivalWithPoints(arena, player.point);
    cache.lastLocalLeaderboardRival =
        rivalWithSamePoints ? std::optional(*rivalWithSamePoints) : std::nullopt;
    if (player.position > 0)
      rival = FindRivalWithPoints(arena, arena.Players[static_cast<std::size_t>(player.position) - 1].point);
    if (player.point != 0 && lastPoint >= player.point && lastEnd >= end) return arena;
  } else {
    for (const LeaderboardPlayer& player : arena.Players)
      if (player.point > 0) rival = &player;
    if (!rival) return arena;
    arena.Player = LeaderboardPlayer{.position = static_cast<int>(arena.Players.size())};
  }
  OnLocalLeaderboardChanged->Raise(*arena.Player, rival, end);
  return arena;
}

}  // namespace Viza
