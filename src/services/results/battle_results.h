#pragma once
#include <string>
#include <vector>

#include "services/database.h"
#include "services/random_source.h"
#include "services/rooms/room_result.h"
#include "services/usage_limits.h"

namespace Viza {

struct BattleSide;
class ContentFiles;
class FinishedBattle;
class PopularDecks;
class ServedTitleData;

/// Saves the results of battles in the players' accounts. The clients calculate the same rewards by the same
/// rules.
class BattleResults {
 public:
  BattleResults(Database& database, const ServedTitleData& titleData, RandomSource& random,
                PopularDecks& decks, const ContentFiles& content, UsageLimits& usageLimits);

  /// Saves a result in the players' accounts. Also corrects the values in `result`, so that the clients
  /// calculate the same rewards. A second result for the same room name is void. Rooms for friends are an
  /// exception, because their names can be used again.
  void SaveResult(RoomResult& result);
  /// Call it when a battle has begun. In a mirror game with a stranger, the players' tickets are then
  /// reserved for this battle until it has a result. If one of the players hasn't paid, there is no prize,
  /// and the other gets their ticket back.
  void OnBattleStarted(const std::string& room, const std::vector<std::string>& users);
  /// Whether the user has a ticket for a co-op or dungeon game. For co-op games, a season pass is also
  /// enough. The ticket isn't taken before the game ends.
  bool HasTicket(const std::string& user, GameMode mode) const;
  /// Call it if a battle will never have a result. If it was a mirror game, gives the players back the
  /// tickets that they have paid for it.
  void RefundMirrorTickets(const std::string& room, const std::vector<std::string>& users);

 private:
  bool TryCountIfQuickDuel(const FinishedBattle& battle, const BattleSide& side, std::int64_t now);

  Database& m_database;
  const ServedTitleData& m_titleData;
  RandomSource& m_random;
  PopularDecks& m_popularDecks;
  const ContentFiles& m_contentFiles;
  UsageLimits& m_usageLimits;
};

}  // namespace Viza
