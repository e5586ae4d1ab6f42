#include "services/rooms/room_api.h"

#include <algorithm>

#include "engine/device/encoding.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/battles/room_name.h"
#include "services/accounts/account.h"
#include "services/request_json.h"

namespace Viza {

static constexpr std::int64_t kBotTimeoutSeconds = 20;  // a bot should have come by then
// Limits the list of requests to call a bot back, because a server without bots never empties it.
static constexpr std::size_t kMaxBotReturnRequests = 1'000;

/// Whether the text can be part of a room's name. There, "-" separates the parts, and "_" separates a
/// dungeon's id from its level.
static bool IsValidNamePart(std::string_view text, std::string_view alsoAllowed = {}) {
  return text.size() <= 32 && std::ranges::all_of(text, [=](char letter) {
           return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
                  (letter >= 'A' && letter <= 'Z') || alsoAllowed.find(letter) != std::string_view::npos;
         });
}
static bool IsValidVersion(std::string_view text) { return !text.empty() && IsValidNamePart(text, "._"); }

static std::string DecodeForm(std::string text) {
  std::ranges::replace(text, '+', ' ');
  return PercentDecode(text);
}

RoomApi::RoomApi(Database& database, RandomSource& random, UsageLimits& usageLimits,
                 std::vector<std::string> regions, MirrorHostCheck canHostMirrorRooms)
    : m_database(database),
      m_usageLimits(usageLimits),
      m_regions(std::move(regions)),
      m_canHostMirrorRooms(std::move(canHostMirrorRooms)),
      m_matchmaker(random, usageLimits),
      m_friendsRooms(database, random) {
  const auto getRoomName = [this](const auto& request, std::vector<std::string> regions,
                                  std::int64_t unixSeconds) {
    const auto mode = ValueOf<GameMode>(request.mode);
    if (!mode) return RoomNameInfo();
    RoomName game{.region = {}, .version = request.appVersion, .mode = *mode};
    if (mode == GameMode::Dungeon) game.dungeon = {request.dungeonId, request.dungeonLevel};
    return AssignRoom({request.uid, std::move(game), GetTrophies(request.uid, request.trophy),
                       std::move(regions), m_requestOrigin.address, request.winStreak},
                      request.onlyCheck, unixSeconds);
  };
  m_handlers["/getroomname"] = [=, this](const std::string& user, const JsonValue& json,
                                         std::int64_t unixSeconds) {
    const auto request = FromJson<RoomNameInfo::RequestParam>(json);
    if (!request || request->uid != user) return WriteJson(RoomNameInfo());
    if (request->mode.empty())
      return WriteJson(GetWaitingPlayers(request->region, request->appVersion, unixSeconds));
    return WriteJson(getRoomName(*request, {request->region}, unixSeconds));
  };
  AddHandler<RoomNameInfoGlobal::GlobalRequestParam, RoomNameInfo>(
      "/getroomnameglobal", [=](auto& request, std::int64_t unixSeconds) {
        return getRoomName(request, request.regions, unixSeconds);
      });
  AddHandler<CreatePasswordRoomInfo::RequestParam, CreatePasswordRoomInfo>(
      "/createpasswordroom",
      [this](auto& request, std::int64_t unixSeconds) { return CreateRoomCode(request, unixSeconds); });
  AddHandler<CheckPasswordRoomInfo::RequestParam, CheckPasswordRoomInfo>(
      "/checkpasswordroom",
      [this](auto& request, std::int64_t unixSeconds) { return AllowEntryByCode(request, unixSeconds); });
  AddHandler<CancelledMatch::RequestParam, CancelledMatch>(
      "/cancelmatch", [this](auto& request, std::int64_t unixSeconds) {
        m_matchmaker.Cancel(request.uid, request.roomName, getSteadySeconds(unixSeconds));
        return CancelledMatch{true};
      });
  AddUserHandler<GetRejoinRoom::RequestParam, GetRejoinRoom>(
      "/getrejoinroom", [this](auto& user, auto& request, std::int64_t) -> GetRejoinRoom {
        const std::string name = findReservedRoom(user);
        const RoomName room = RoomName::Parse(name);
        if (name.empty() || room.version != request.appVersion) return {};
        return {true, {room.region, name}};
      });
  m_handlers["/requestrejoin"] = [this](auto&, const JsonValue& json, std::int64_t unixSeconds) {
    const auto request = FromJson<RequestBotRejoin::RequestParam>(json);
    if (request && m_botReturnRequests.size() < kMaxBotReturnRequests &&
        m_usageLimits.botReturnRequests.TryUse(m_requestOrigin, unixSeconds))
      m_botReturnRequests.push_back({request->roomName, {}});
    return WriteJson(RequestBotRejoin{request.has_value(), {"called"}});
  };
}

std::vector<BotRequest> RoomApi::TakeBotRequests(std::int64_t unixSeconds, std::int64_t secondsUntilBot) {
  std::vector<BotRequest> calls = std::exchange(m_botReturnRequests, {});
  std::ranges::move(m_matchmaker.AssignBots(getSteadySeconds(unixSeconds), secondsUntilBot),
                    std::back_inserter(calls));
  return calls;
}

std::string RoomApi::Handle(const std::string& path, const std::string& user, const std::string& caller,
                            std::string_view body, std::int64_t unixSeconds) {
  m_requestOrigin = {caller, user};
  const auto handler = m_handlers.find(path);
  const ParsedJson request = ParseRequest(DecodeForm(std::string(body)));
  if (handler == m_handlers.end() || !request.problem.empty()) return R"({"success":false})";
  return handler->second(user, request.value, unixSeconds);
}

/// Returns the trophies in the player's account. For a bot, or if the account has no record yet, returns
/// `reportedTrophies`, the number in the request. Players without a record can't gain from a false number,
/// because they have no towers.
int RoomApi::GetTrophies(const std::string& user, int reportedTrophies) const {
  const auto account = FindHumanAccount(m_database, user);
  return account ? account->Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy : reportedTrophies;
}

bool RoomApi::IsKnownRegion(const std::string& region) const {
  return std::ranges::find(m_regions, region) != m_regions.end();
}

/// Throws if nothing can be saved, because no bot can sign in then. So the player sees an error instead of
/// waiting. `m_saveFailedAt` is needed too: this small write may still succeed when creating a bot's account
/// fails.
void RoomApi::RequireWritableDatabase(const std::string& user, std::int64_t steadySeconds) const {
  if (m_saveFailedAt && steadySeconds - *m_saveFailedAt < kBotTimeoutSeconds) throw NoBotAvailable();
  m_database.Run("UPDATE players SET created=created WHERE playfab_id=?", user);
}

RoomNameInfo RoomApi::AssignRoom(const MatchRequest& request, bool onlyCheck, std::int64_t unixSeconds) {
  const bool areRegionsKnown =
      !request.regions.empty() && request.regions.size() <= m_regions.size() &&
      std::ranges::all_of(request.regions, [this](auto& region) { return IsKnownRegion(region); });
  if (!areRegionsKnown || !IsValidVersion(request.game.version) ||
      !IsValidNamePart(request.game.dungeon.id) || !canSearchMatch(request))
    return {};
  const std::int64_t steadySeconds = getSteadySeconds(unixSeconds);
  const MatchAssignment assignment = onlyCheck ? m_matchmaker.UpdateWaitingPlayer(request.user, steadySeconds)
                                               : m_matchmaker.AssignRoom(request, steadySeconds);
  if (onlyCheck && assignment.isMaster && steadySeconds - assignment.createdAtSeconds > kBotTimeoutSeconds)
    RequireWritableDatabase(request.user, steadySeconds);
  if (assignment.room.empty()) return {};
  return {true,
          {onlyCheck, assignment.isMaster, assignment.room,
           (unixSeconds - steadySeconds + assignment.createdAtSeconds) * 1'000}};
}

AllRoomNameInfo RoomApi::GetWaitingPlayers(const std::string& region, const std::string& version,
                                           std::int64_t unixSeconds) {
  AllRoomNameInfo all{IsKnownRegion(region) && IsValidVersion(version), {}};
  if (!all.success) return all;
  const std::int64_t steadySeconds = getSteadySeconds(unixSeconds);
  m_matchmaker.RemoveAbsentPlayers(steadySeconds);
  for (const WaitingPlayer& player : m_matchmaker.GetWaitingPlayers(region, version))
    all.data.push_back({.master = true,
                        .trophy = player.trophy,
                        .winStreak = player.winStreak,
                        .dungeonId = player.dungeonId,
                        .createdAt = (unixSeconds - steadySeconds + player.createdAtSeconds) * 1'000});
  return all;
}

CreatePasswordRoomInfo RoomApi::CreateRoomCode(const CreatePasswordRoomInfo::RequestParam& request,
                                               std::int64_t unixSeconds) {
  const auto mode = ValueOf<GameMode>(request.mode);
  if (!mode || !IsKnownRegion(request.region) || !IsValidVersion(request.appVersion) ||
      !IsValidNamePart(request.dungeonId))
    return {};
  if (*mode == GameMode::Mirror && !m_canHostMirrorRooms(request.uid)) return {};
  if (!m_usageLimits.friendsRooms.TryUse(m_requestOrigin, unixSeconds)) return {false, {{}, true}};
  const std::string code = m_friendsRooms.CreateCode(
      request.uid, {*mode, request.appVersion, request.region, request.dungeonId, m_requestOrigin.address},
      getSteadySeconds(unixSeconds));
  return {!code.empty(), {code, false}};
}

bool RoomApi::CanEnter(const std::string& user, const std::string& room, bool mayCreate,
                       std::int64_t unixSeconds) {
  return m_matchmaker.CanEnter(user, room, mayCreate) ||
         m_friendsRooms.CanEnter(user, room, getSteadySeconds(unixSeconds));
}

std::string RoomApi::GetMemoryBudgetAddress(const std::string& room) {
  const std::string address = m_matchmaker.GetMasterAddress(room);
  return address.empty() ? m_friendsRooms.GetMemoryBudgetAddress(room) : address;
}

CheckPasswordRoomInfo RoomApi::AllowEntryByCode(const CheckPasswordRoomInfo::RequestParam& request,
                                                std::int64_t unixSeconds) {
  const auto mode = ValueOf<GameMode>(request.mode);
  if (!mode || !IsValidVersion(request.appVersion)) return {};
  const auto refuse = [](std::string reason) {
    return CheckPasswordRoomInfo{true, {false, {}, std::move(reason)}};
  };
  RateLimiter& wrongCodes = m_usageLimits.firstWrongCodes.IsUsedUp(m_requestOrigin, unixSeconds)
                                ? m_usageLimits.furtherWrongCodes
                                : m_usageLimits.firstWrongCodes;
  if (wrongCodes.IsUsedUp(m_requestOrigin, unixSeconds))
    return refuse(CheckPasswordRoomInfo::kTooManyWrongPasswords);
  const FriendsRoom* room = m_friendsRooms.Find(request.password, getSteadySeconds(unixSeconds));
  if (!room) {
    wrongCodes.Use(m_requestOrigin, unixSeconds);
    return refuse("no such room");
  }
  const FriendsHostStatus host = getHostStatus(room->owner, request.password);
  if (host == FriendsHostStatus::Gone) return refuse(CheckPasswordRoomInfo::kHostGone);
  if (room->mode != *mode) return refuse(std::string(NameOf(room->mode)));
  if (*mode == GameMode::Dungeon && room->dungeonId != request.dungeonId) return refuse(room->dungeonId);
  if (room->version != request.appVersion) return refuse("the room is for another version of the game");
  m_friendsRooms.AllowEntry(request.uid, request.password, m_requestOrigin.address);
  // An owner who enters their own code is already back.
  const bool isHostAway = host == FriendsHostStatus::Away && room->owner != request.uid;
  return {true, {true, room->region, isHostAway ? CheckPasswordRoomInfo::kHostAway : ""}};
}

}  // namespace Viza
