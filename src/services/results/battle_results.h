#pragma once
#include <string>
#include <vector>

#include "services/budgets.h"
#include "services/chance.h"
#include "services/database.h"
#include "services/rooms/room_result.h"

namespace Viza {

struct BattleSide;
class ContentFiles;
class FinishedBattle;
class PopularDecks;
class ServedTitleData;

/// Counts finished battles on the accounts of those who played them.
///
/// The amounts are those that the clients work out for themselves, by the same rules.
class BattleResults {
 public:
  BattleResults(Database& database, const ServedTitleData& titleData, Chance& chance, PopularDecks& decks,
                const ContentFiles& content, Budgets& budgets);

  /// Puts into the result's values what the accounts know, so that their readers come to the same figures.
  ///
  /// The name of a room is given once for ever, unless it is for friends: a second result is void.
  void Count(RoomResult& result);
  /// The battle has begun. A mirror game takes the tickets that were paid for it; when one of two people has
  /// none, there is no prize, and the other's comes back.
  void Begin(const std::string& room, const std::vector<std::string>& users);
  /// Whether the user can pay for a game of this mode, which counts only when it ends.
  bool HasTicket(const std::string& user, GameMode mode);
  /// The battle will never have a result: it costs nobody anything.
  void Forget(const std::string& room, const std::vector<std::string>& users);

 private:
  bool IsOneTooMany(const FinishedBattle& battle, const BattleSide& side, std::int64_t now);

  Database& m_database;
  const ServedTitleData& m_titleData;
  Chance& m_chance;
  PopularDecks& m_decks;
  const ContentFiles& m_content;
  Budgets& m_budgets;
};

}  // namespace Viza
