#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "online/rooms/room_value.h"
#include "rules/battles/room_name.h"
#include "services/quota.h"
#include "services/usage_limits.h"

namespace Viza {

struct ChatHost;
struct RoomResult;

/// What the room service needs from the rest of the server. `services/room_host.cpp` implements it.
class RoomServiceHost {
 public:
  virtual ~RoomServiceHost() = default;

  // ---- Clients
  virtual bool IsValidUser(const std::string& user, const std::string& token) = 0;
  /// Returns the network address of a connection, or an empty text if the client runs in the server's
  /// process.
  virtual std::string GetAddress(int connection) = 0;
  /// Returns the regions in which players can look for opponents.
  virtual RoomTexts GetRegions() = 0;
  virtual ChatHost MakeChatHost() = 0;

  // ---- Rooms
  /// Counts a client's attempt to enter a room. Returns false if there have been too many lately.
  virtual bool TryCountEntry(const RequestOrigin& origin) = 0;
  /// Whether the user may enter the room, and create it if `mayCreate` is set.
  virtual bool CanEnter(const std::string& user, const std::string& room, bool mayCreate) = 0;
  /// Returns a reservation that limits the room's memory. Rooms opened from the same network address have a
  /// common limit.
  virtual Quota::Reservation MakeMemoryReservation(const std::string& room) = 0;
  virtual void OnRoomCreated(const std::string& room) = 0;
  /// Called when a player has entered the room before the battle.
  virtual void OnEntered(const std::string& room, const std::string& user) = 0;
  /// Corrects a change of a member's properties, so that players can't publish false values, such as trophies
  /// that they don't have.
  virtual void CorrectProperties(const std::string& user, const std::string& room,
                                 const RoomTable& properties, const RoomTable& member, RoomTable& change) = 0;
  /// `unfinishedPlayers` are those whose battle in this room has begun, but has no result.
  virtual void OnRoomClosed(const std::string& room, const std::vector<std::string>& unfinishedPlayers) = 0;

  // ---- Preparing a battle
  /// Whether the players must prepare a battle as BattlePreparation says. If not, it begins as soon as both
  /// are ready.
  virtual bool RequiresPreparation() = 0;
  /// Returns how long ago the players of the room were matched, in milliseconds. 0 for friends, who meet in
  /// the room.
  virtual std::int64_t GetMillisecondsSinceMatch(const std::string& room) = 0;
  /// Called when a player leaves the room before the battle, or loses the connection.
  virtual void OnLeftBeforeBattle(const std::string& room, const std::string& user) = 0;
  /// Called when either player leaves the room before the battle, if `user` has delayed the start more than
  /// the other player.
  virtual void OnBattleDelayed(const std::string& room, const std::string& user) = 0;
  /// Called if no battle can take place, and neither player is responsible: there is no memory for the room,
  /// or both were too slow.
  virtual void OnMatchFailed(const std::string& room) = 0;

  // ---- Battles
  virtual void OnBattleStarted(const std::string& room, const std::vector<std::string>& users) = 0;
  /// Whether the user has a ticket or season pass for a co-op game, or a heart for a dungeon. False for other
  /// modes.
  virtual bool HasTicket(const std::string& user, const RoomName& game) = 0;
  /// Saves the result of a battle in the players' accounts. Also corrects its values, and adds some from the
  /// accounts. Returns false if that isn't possible at the moment; then it is called again later.
  virtual bool SaveResult(RoomResult& result) = 0;
};

}  // namespace Viza
