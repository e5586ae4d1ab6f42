#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/json.h"
#include "online/rooms/room_name_records.h"
#include "services/budgets.h"
#include "services/database.h"
#include "services/rooms/friends_rooms.h"
#include "services/rooms/matchmaker.h"

namespace Viza {

/// Answers the questions about rooms that come by HTTP: a record for each path, and a record as the reply.
class RoomApi {
 public:
  using IsMirrorHost = std::function<bool(const std::string& user)>;

  /// Only some players may open mirror rooms for friends.
  RoomApi(Database& database, Chance& chance, Budgets& budgets, std::vector<std::string> regions,
          IsMirrorHost isMirrorHost);

  /// The body is a URL-encoded JSON text, the user whoever is signed in. What cannot be answered gets
  /// {"success":false}.
  /// `caller` is the address that it came from, if it came from elsewhere.
  std::string Answer(const std::string& path, const std::string& user, const std::string& caller,
                     std::string_view body, std::int64_t now);

  /// Whether a player may look for an opponent.
  std::function<bool(const MatchRequest&)> mayLook = [](auto&) { return true; };
  /// Whether the user has been sent to the room: by a match, or by a friend's password.
  bool MayEnter(const std::string& user, const std::string& room, std::int64_t now);
  /// From where the room was asked for; empty when it was this process.
  std::string AddressOf(const std::string& room);
  void BattleBegins(const std::string& room) { m_matchmaker.Begin(room); }
  void KeepsWaiting(const std::string& room, const std::string& user, std::int64_t now) {
    m_matchmaker.KeepsWaiting(user, room, steadySeconds(now));
  }
  void RoomIsMade(const std::string& room, std::int64_t now) { m_friendsRooms.Make(room, now); }
  void RoomIsGone(const std::string& room, std::int64_t now) {
    m_friendsRooms.Close(room, steadySeconds(now));
  }
  void KeepHouse(std::int64_t now) { m_friendsRooms.ForgetOld(steadySeconds(now)); }
  /// Something couldn't be saved: until that is over, no bot can sign in.
  void DiskIsFull(std::int64_t now) { m_fullAt = steadySeconds(now); }
  /// Thrown when nobody can come to who waits, as long as it is so.
  struct NobodyComes {};

  /// The bots that are wanted since the last time: by people who have waited alone for some seconds, and by
  /// those whose bot has lost its place.
  std::vector<BotCall> CallBots(std::int64_t now, std::int64_t patience);

  /// Tells the room in which a user's place is kept; empty when there is none.
  std::function<std::string(const std::string& user)> roomKeptFor = [](auto&) { return std::string(); };
  /// Whether the user waits behind this code, with which he has opened a room.
  std::function<FriendsHost(const std::string& user, const std::string& code)> findHost = [](auto&, auto&) {
    return FriendsHost::Waits;
  };

  /// For what measures how long somebody waits: the system's clock may be set meanwhile.
  std::function<std::int64_t(std::int64_t now)> steadySeconds = [](std::int64_t now) { return now; };

  /// Adds the answer to a path. A record that names the user must name the caller.
  template <class Request, class Reply>
  void On(std::string path, std::function<Reply(const Request&, std::int64_t now)> answer) {
    OnUser<Request, Reply>(
        std::move(path),
        [answer = std::move(answer)](const std::string& user, const Request& request, std::int64_t now) {
          bool isAllowed = true;
          if constexpr (requires { request.uid; }) isAllowed = request.uid == user;
          if constexpr (requires { request.playfab_id; }) isAllowed = request.playfab_id == user;
          return isAllowed ? answer(request, now) : Reply();
        });
  }
  /// The same where the answer depends on who asks.
  template <class Request, class Reply>
  void OnUser(std::string path,
              std::function<Reply(const std::string& user, const Request&, std::int64_t now)> answer) {
    m_answers[std::move(path)] = [answer = std::move(answer)](const std::string& user, const JsonValue& json,
                                                              std::int64_t now) {
      const auto request = FromJson<Request>(json);
      return WriteJson(request ? answer(user, *request, now) : Reply());
    };
  }

 private:
  int TrophiesOf(const std::string& user, int told) const;
  bool IsRegion(const std::string& region) const;
  void ProveThatDiskHasRoom(const std::string& user, std::int64_t steady) const;
  RoomNameInfo GetRoomName(const MatchRequest& request, bool onlyCheck, std::int64_t now);
  AllRoomNameInfo GetWaiting(const std::string& region, const std::string& version, std::int64_t now);
  CreatePasswordRoomInfo CreatePassword(const CreatePasswordRoomInfo::RequestParam& request,
                                        std::int64_t now);
  CheckPasswordRoomInfo CheckPassword(const CheckPasswordRoomInfo::RequestParam& request, std::int64_t now);

  Database& m_database;
  Budgets& m_budgets;
  std::vector<std::string> m_regions;
  IsMirrorHost m_isMirrorHost;
  Matchmaker m_matchmaker;
  FriendsRooms m_friendsRooms;
  std::vector<BotCall> m_botsAskedBack;
  std::optional<std::int64_t> m_fullAt;  // when the disk was seen to be full
  Asker m_asker;                         // of the question that is being answered
  std::unordered_map<std::string,
                     std::function<std::string(const std::string&, const JsonValue&, std::int64_t)>>
      m_answers;
};

}  // namespace Viza
