#pragma once
#include "services/chance.h"
#include "services/database.h"
#include "services/rooms/room_service.h"

namespace Viza {

class PopularDecks;
class ServedTitleData;

/// Counts finished battles on the accounts of those who played them, each room once for ever.
///
/// The amounts are those that the clients work out for themselves, by the same rules.
class BattleResults {
 public:
  BattleResults(Database& database, const ServedTitleData& titleData, Chance& chance, PopularDecks& decks);

  /// The first result of a room stands; one that does not name the room's two players is none.
  void Count(const RoomResult& result);

 private:
  Database& m_database;
  const ServedTitleData& m_titleData;
  Chance& m_chance;
  PopularDecks& m_decks;
};

}  // namespace Viza
