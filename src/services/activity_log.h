#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/log.h"
#include "rules/battles/room_name.h"
#include "services/database.h"
#include "services/rooms/room_result.h"

namespace Viza {

class RateLimiter;

/// Reports the events that the operator of a server wants to see, in one line each: players who join or
/// leave, bans, battles and their results.
class ActivityLog {
 public:
  /// Without a sink, nothing is reported. `lineLimiter` limits the lines about the players of each address.
  ActivityLog(Database& database, LogSink sink, RateLimiter& lineLimiter);

  /// Call it when a player's game has sent a request from `address`. `seconds` is from a clock that never
  /// runs backwards.
  void OnPlayerRequest(const std::string& player, const std::string& address, std::int64_t seconds);
  /// Reports the players whose games have sent no request for a while. Call it regularly.
  void LogDepartures(std::int64_t seconds);
  /// The parameters are those of `AccountService::Ban`.
  void LogBan(const std::string& player, const std::string& reason, const std::string& until);
  void LogBattleStart(const RoomName& game, const std::vector<std::string>& players);
  void LogBattleResult(const RoomResult& result);

 private:
  struct OnlinePlayer {
    std::string name;  // as last reported
    std::string address;
    std::int64_t lastSeen = 0;  // in seconds
  };
  void WriteLine(const std::vector<std::string>& players, const std::string& line);
  std::string ReadName(const std::string& player) const;
  std::string Describe(const std::string& player) const;

  Database& m_database;
  const LogSink m_sink;
  RateLimiter& m_lineLimiter;
  std::map<std::string, OnlinePlayer> m_onlinePlayers;  // by player id
  std::int64_t m_lastCheckAt = 0;                       // time of the last LogDepartures, in seconds
};

}  // namespace Viza
