#pragma once
#include "services/chance.h"
#include "services/database.h"
#include "services/rooms/room_service.h"

namespace Viza {

class ContentFiles;
class PopularDecks;
class ServedTitleData;

/// Counts finished battles on the accounts of those who played them.
///
/// The amounts are those that the clients work out for themselves, by the same rules.
class BattleResults {
 public:
  BattleResults(Database& database, const ServedTitleData& titleData, Chance& chance, PopularDecks& decks,
                const ContentFiles& content);

  /// Puts right what the result tells, so that its readers come to the same figures.
  ///
  /// False for one that does not name the room's two players, or is not what the room saw: the true one can
  /// still come. The name of a room is given once for ever, unless it is for friends.
  bool Count(RoomResult& result);
  /// The battle has begun. A mirror game takes the tickets that were paid for it; when one of two people has
  /// none, there is no prize, and the other's comes back.
  void Begin(const std::string& room, const std::vector<std::string>& users);

 private:
  Database& m_database;
  const ServedTitleData& m_titleData;
  Chance& m_chance;
  PopularDecks& m_decks;
  const ContentFiles& m_content;
};

}  // namespace Viza
