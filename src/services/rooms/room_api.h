#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/json.h"
#include "online/rooms/match_requests.h"
#include "services/database.h"
#include "services/rooms/friends_rooms.h"
#include "services/rooms/matchmaker.h"
#include "services/usage_limits.h"

namespace Viza {

/// Replies to HTTP requests about rooms. Other parts of the server add handlers for further paths.
class RoomApi {
 public:
  using MirrorHostCheck = std::function<bool(const std::string& user)>;

  /// `canHostMirrorRooms` returns whether a player may open mirror rooms for friends.
  RoomApi(Database& database, RandomSource& random, UsageLimits& usageLimits,
          std::vector<std::string> regions, MirrorHostCheck canHostMirrorRooms);

  /// Returns the reply to a request. `body` is URL-encoded JSON, and `user` is the signed-in user. `caller`
  /// is the address that the request came from; empty for this process.
  std::string Handle(const std::string& path, const std::string& user, const std::string& caller,
                     std::string_view body, std::int64_t unixSeconds);

  /// Whether a player may search for a match.
  std::function<bool(const MatchRequest&)> canSearchMatch = [](auto&) { return true; };
  /// Whether the user may enter the room. `mayCreate` is whether the user creates the room if it doesn't
  /// exist.
  bool CanEnter(const std::string& user, const std::string& room, bool mayCreate, std::int64_t unixSeconds);
  void OnEntered(const std::string& room, const std::string& user) { m_matchmaker.OnEntered(user, room); }
  /// Returns the network address whose memory budget the room uses. Usually, this is the address of the
  /// player who opened the room.
  std::string GetMemoryBudgetAddress(const std::string& room);
  void OnBattleStarted(const std::string& room) { m_matchmaker.OnBattleStarted(room); }
  void OnBattleDelayed(const std::string& room, const std::string& user, std::int64_t unixSeconds) {
    m_matchmaker.OnBattleDelayed(user, room, getSteadySeconds(unixSeconds));
  }
  void OnMatchFailed(const std::string& room) { m_matchmaker.OnMatchFailed(room); }
  void OnLeftBeforeBattle(const std::string& room, const std::string& user, std::int64_t unixSeconds) {
    m_matchmaker.OnLeft(user, room, getSteadySeconds(unixSeconds));
  }
  std::int64_t GetSecondsSinceMatch(const std::string& room, std::int64_t unixSeconds) const {
    const std::int64_t steadySeconds = getSteadySeconds(unixSeconds);
    return steadySeconds - m_matchmaker.GetMatchTime(room).value_or(steadySeconds);
  }
  void OnRoomCreated(const std::string& room, std::int64_t unixSeconds) {
    m_friendsRooms.OnRoomCreated(room, unixSeconds);
  }
  void OnRoomClosed(const std::string& room, std::int64_t unixSeconds) {
    m_friendsRooms.OnRoomClosed(room, getSteadySeconds(unixSeconds));
  }
  void DeleteExpiredCodes(std::int64_t unixSeconds) {
    m_friendsRooms.DeleteExpiredCodes(getSteadySeconds(unixSeconds));
  }
  /// Call it when something couldn't be saved. Bots can't sign in then. So for a short time, players who have
  /// waited long for a match get an error.
  void OnSaveFailed(std::int64_t unixSeconds) { m_saveFailedAt = getSteadySeconds(unixSeconds); }
  /// Thrown if a waiting player can't get a bot, because nothing can be saved.
  struct NoBotAvailable {};

  /// Returns the new requests for bots. A player needs a bot after searching for a match for
  /// `secondsUntilBot` seconds, or when their bot has lost its connection.
  std::vector<BotRequest> TakeBotRequests(std::int64_t unixSeconds, std::int64_t secondsUntilBot);

  /// Returns the room in which a user's place is kept; empty if there is none.
  std::function<std::string(const std::string& user)> findReservedRoom = [](auto&) { return std::string(); };
  /// Returns where the owner of a friends' room is. `user` is the owner, `code` the room's code.
  std::function<FriendsHostStatus(const std::string& user, const std::string& code)> getHostStatus =
      [](auto&, auto&) { return FriendsHostStatus::Waiting; };

  /// Returns the time in seconds, for measuring durations. EmbeddedServices sets a clock that doesn't jump
  /// when the system's clock is set.
  std::function<std::int64_t(std::int64_t unixSeconds)> getSteadySeconds = [](std::int64_t unixSeconds) {
    return unixSeconds;
  };

  /// Adds the handler for a path. If the request contains a user id, it must be that of the signed-in user.
  template <class Request, class Reply>
  void AddHandler(std::string path, std::function<Reply(const Request&, std::int64_t unixSeconds)> handle) {
    AddUserHandler<Request, Reply>(
        std::move(path), [answer = std::move(handle)](const std::string& user, const Request& request,
                                                      std::int64_t unixSeconds) {
          bool isAllowed = true;
          if constexpr (requires { request.uid; }) isAllowed = request.uid == user;
          if constexpr (requires { request.playfab_id; }) isAllowed = request.playfab_id == user;
          return isAllowed ? answer(request, unixSeconds) : Reply();
        });
  }
  /// Adds the handler for a path whose reply depends on the user. Doesn't check user ids in the request.
  template <class Request, class Reply>
  void AddUserHandler(
      std::string path,
      std::function<Reply(const std::string& user, const Request&, std::int64_t unixSeconds)> handle) {
    m_handlers[std::move(path)] = [answer = std::move(handle)](const std::string& user, const JsonValue& json,
                                                               std::int64_t unixSeconds) {
      const auto request = FromJson<Request>(json);
      return WriteJson(request ? answer(user, *request, unixSeconds) : Reply());
    };
  }

 private:
  int GetTrophies(const std::string& user, int reportedTrophies) const;
  bool IsKnownRegion(const std::string& region) const;
  void RequireWritableDatabase(const std::string& user, std::int64_t steadySeconds) const;
  RoomNameInfo AssignRoom(const MatchRequest& request, bool onlyCheck, std::int64_t unixSeconds);
  AllRoomNameInfo GetWaitingPlayers(const std::string& region, const std::string& version,
                                    std::int64_t unixSeconds);
  CreatePasswordRoomInfo CreateRoomCode(const CreatePasswordRoomInfo::RequestParam& request,
                                        std::int64_t unixSeconds);
  CheckPasswordRoomInfo AllowEntryByCode(const CheckPasswordRoomInfo::RequestParam& request,
                                         std::int64_t unixSeconds);

  Database& m_database;
  UsageLimits& m_usageLimits;
  std::vector<std::string> m_regions;
  MirrorHostCheck m_canHostMirrorRooms;
  Matchmaker m_matchmaker;
  FriendsRooms m_friendsRooms;
  std::vector<BotRequest> m_botReturnRequests;
  std::optional<std::int64_t> m_saveFailedAt;  // when saving last failed
  RequestOrigin m_requestOrigin;               // the sender of the current request
  std::unordered_map<std::string,
                     std::function<std::string(const std::string&, const JsonValue&, std::int64_t)>>
      m_handlers;
};

}  // namespace Viza
