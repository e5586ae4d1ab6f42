#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/log.h"
#include "rules/battles/room_name.h"
#include "services/database.h"
#include "services/rooms/room_result.h"

namespace Viza {

/// Reports the events that the operator of a server wants to see, in one line each: players who join or
/// leave, battles and their results.
class ActivityLog {
 public:
  /// Without a sink, nothing is reported.
  ActivityLog(Database& database, LogSink sink);

  /// Call it regularly with the ids of the players who are connected. `milliseconds` is from a clock that
  /// never runs backwards. A player has left after half a minute without a connection, because the game also
  /// closes it for a moment on the way into a battle.
  void NoteConnected(const std::set<std::string>& players, std::int64_t milliseconds);
  void NoteBattle(const RoomName& game, const std::vector<std::string>& players);
  void NoteResult(const RoomResult& result);

 private:
  struct Connected {
    std::string name;           // as last reported
    std::int64_t lastSeen = 0;  // in milliseconds
  };
  void Write(const std::string& line) const;
  std::string ReadName(const std::string& player) const;
  std::string NameOf(const std::string& player);

  Database& m_database;
  const LogSink m_sink;
  std::map<std::string, Connected> m_connected;  // by player id
};

}  // namespace Viza
