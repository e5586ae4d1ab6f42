#include "services/rooms/matchmaker.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "engine/device/encoding.h"
#include "rules/bots/is_bot.h"
#include "rules/constants/bots.h"

namespace Viza {

// A waiting player counts as gone after this time without a request.
static constexpr std::int64_t kMaxRequestGapSeconds = 10;
// How long to remember matched players, and the search of a player who sends no requests. Longer than players
// may prepare their battle.
static constexpr std::int64_t kMatchLifetimeSeconds = 60;
static constexpr std::int64_t kCreationTimeoutSeconds = 3;  // seconds for the first player to create the room
static constexpr std::int64_t kEnterTimeoutSeconds = 8;     // seconds for a matched player to enter the room
// Allowed difference in trophies, and its growth.
static constexpr int kInitialMaxTrophyDifference = 200, kTrophyDifferencePerSecond = 100;

/// Whether two players are looking for the same kind of game. Their regions may differ.
static bool IsSameKindOfGame(const RoomName& one, const RoomName& other) {
  return std::tie(one.version, one.mode, one.dungeon) == std::tie(other.version, other.mode, other.dungeon);
}

// ---- Rooms

Matchmaker::Room* Matchmaker::FindRoom(const std::string& name) {
  const auto room = std::ranges::find(m_rooms, name, &Room::name);
  return room == m_rooms.end() ? nullptr : &*room;
}

/// Don't call it for bots, because they can be in several rooms at the same time.
Matchmaker::Room* Matchmaker::FindRoomOf(const std::string& user) {
  const auto room = std::ranges::find_if(
      m_rooms, [&](const Room& candidate) { return candidate.master == user || candidate.guest == user; });
  return room == m_rooms.end() ? nullptr : &*room;
}

/// Whether the master hasn't created the room in time. Until they do, no guest is sent there.
bool Matchmaker::IsCreationOverdue(const Room& room, std::int64_t steadySeconds) {
  return !room.master.hasEntered && steadySeconds - room.createdAtSeconds >= kCreationTimeoutSeconds;
}

void Matchmaker::Remove(const Room& room) { m_rooms.erase(m_rooms.begin() + (&room - m_rooms.data())); }

void Matchmaker::RemoveAbsentPlayers(std::int64_t steadySeconds) {
  for (Room& room : m_rooms)
    if (!room.HasNoGuest() && !room.guest.hasEntered &&
        steadySeconds - room.matchedAtSeconds >= kEnterTimeoutSeconds)
      RemoveGuest(room, steadySeconds);
  std::erase_if(m_rooms, [=](const Room& room) {
    return steadySeconds - room.lastRequestAtSeconds >
           (room.HasNoGuest() ? kMaxRequestGapSeconds : kMatchLifetimeSeconds);
  });
  std::erase_if(m_searches, [=](const auto& entry) {
    return steadySeconds - entry.second.lastSeenAtSeconds > kMatchLifetimeSeconds;
  });
}

/// Removes the guest, so that the master waits for an opponent again. Unless the guest is a bot, this counts
/// as a missed match: for the guest, or for a master who hasn't created the room in time.
void Matchmaker::RemoveGuest(Room& room, std::int64_t steadySeconds) {
  if (!IsBot(room.guest.id))
    RecordMissedMatch(IsCreationOverdue(room, steadySeconds) ? room.master : room.guest, steadySeconds);
  room.hasBeenAbandoned |= room.guest.hasEntered;
  room.guest = {};
  room.isRestrictedToBots = IsRestrictedToBots(room.master, steadySeconds);
}

/// Removes the player from the room. If they leave another player before the battle, they have missed a
/// match.
void Matchmaker::Leave(Room& room, const std::string& user, std::int64_t steadySeconds) {
  if (!room.hasBegun && room.master != user) {
    room.lastRequestAtSeconds = steadySeconds;  // a master who isn't alone sends no requests
    return RemoveGuest(room, steadySeconds);
  }
  if (!room.hasBegun && !room.HasNoGuest() && !room.hasBeenAbandoned && !IsBot(room.guest.id))
    RecordMissedMatch(room.master, steadySeconds);
  Remove(room);
}

// ---- Matching

/// Whether the player only meets bots. This is always the case after too many missed matches. While a bot is
/// free for the player, it is also the case once that bot is due, or if they have already met another player
/// in this search, but no battle began.
bool Matchmaker::IsRestrictedToBots(const Player& player, std::int64_t steadySeconds) const {
  if (m_usageLimits.missedMatches.IsUsedUp({player.address, player.id}, steadySeconds)) return true;
  const auto search = m_searches.find(player.id);
  return m_secondsUntilBot && search != m_searches.end() &&
         (search->second.hasMetOpponent ||
          steadySeconds - search->second.beganAtSeconds >= *m_secondsUntilBot) &&
         m_usageLimits.bots.MakeEmptyReservation(player.address).TryReserve(1);
}

/// Returns how long a search only accepts similar trophies, in seconds. With few players it accepts everyone,
/// because a bot would come before a player with similar trophies. The maximum is less than the usual time
/// until a bot comes.
std::int64_t Matchmaker::GetTrophyLimitSeconds(const RoomName& game) const {
  constexpr std::int64_t kMaxSeconds = 4, kRoomsPerExtraSecond = 10;
  // Includes the battles that began in the last minute.
  const auto rooms =
      std::ranges::count_if(m_rooms, [&](const Room& room) { return IsSameKindOfGame(room.game, game); });
  return std::min<std::int64_t>(kMaxSeconds, rooms / kRoomsPerExtraSecond);
}

Matchmaker::Room* Matchmaker::FindBestRoom(const Room& wanted, std::int64_t steadySeconds) {
  if (wanted.isRestrictedToBots) return nullptr;
  Room* best = nullptr;
  const std::int64_t trophyLimitSeconds = GetTrophyLimitSeconds(wanted.game);
  const std::int64_t trophy = wanted.master.trophy;  // 64 bits, because clients can send any number
  const auto distance = [=](const Room& room) { return std::abs(room.master.trophy - trophy); };
  for (Room& room : m_rooms) {
    if (!room.HasNoGuest() || room.isRestrictedToBots || IsCreationOverdue(room, steadySeconds) ||
        !IsSameKindOfGame(room.game, wanted.game) || room.master == wanted.master.id)
      continue;
    if (std::ranges::find(wanted.regions, room.game.region) == wanted.regions.end()) continue;
    const std::int64_t waited =
        steadySeconds - std::min(room.master.searchBeganAtSeconds, wanted.master.searchBeganAtSeconds);
    const bool hasSuitableTrophies =
        distance(room) <= kInitialMaxTrophyDifference + kTrophyDifferencePerSecond * waited ||
        waited >= trophyLimitSeconds;
    if (hasSuitableTrophies && (!best || distance(room) < distance(*best))) best = &room;
  }
  return best;
}

MatchAssignment Matchmaker::AssignGuest(const Player& guest, Room& room, std::int64_t steadySeconds) {
  room.guest = guest;
  room.guest.hasEntered = false;
  room.matchedAtSeconds = room.lastRequestAtSeconds = steadySeconds;
  return {room.name, false, room.createdAtSeconds};
}

MatchAssignment Matchmaker::AssignRoom(const MatchRequest& request, std::int64_t steadySeconds) {
  if (IsBot(request.user)) return {};  // bots only enter rooms to which they are called
  RemoveAbsentPlayers(steadySeconds);
  if (Room* last = FindRoomOf(request.user)) {
    const bool isMaster = last->master == request.user;
    const bool hasEntered = (isMaster ? last->master : last->guest).hasEntered;
    const bool isRoomMissing = !isMaster && IsCreationOverdue(*last, steadySeconds);
    if (!hasEntered && !isRoomMissing && IsSameKindOfGame(last->game, request.game))
      return {last->name, isMaster, last->createdAtSeconds};
    // The player may still be in the room, so don't send anyone else there.
    const std::string fullRoom = last->HasBothPlayers() ? last->name : "";
    Leave(*last, request.user, steadySeconds);
    if (const Room* room = FindRoom(fullRoom)) Remove(*room);
  }
  Search& search = m_searches.try_emplace(request.user, Search{steadySeconds}).first->second;
  search.lastSeenAtSeconds = steadySeconds;

  const Player player{request.user, request.address, request.trophy, search.beganAtSeconds};
  Room own{{}, request.game, player, {}, request.regions, steadySeconds, steadySeconds};
  own.game.region = request.regions.front();
  own.winStreak = request.winStreak;
  own.isRestrictedToBots = IsRestrictedToBots(player, steadySeconds);
  if (Room* room = FindBestRoom(own, steadySeconds)) return AssignGuest(player, *room, steadySeconds);
  own.game.code = ToHex(m_random.GetBytes(8));  // unique, and impossible to guess
  own.name = own.game.ToString();
  m_rooms.push_back(std::move(own));
  return {m_rooms.back().name, true, steadySeconds};
}

MatchAssignment Matchmaker::UpdateWaitingPlayer(const std::string& user, std::int64_t steadySeconds) {
  if (IsBot(user)) return {};
  RemoveAbsentPlayers(steadySeconds);
  Room* room = FindRoomOf(user);
  const auto search = m_searches.find(user);
  if (!room || search == m_searches.end()) return {};
  room->lastRequestAtSeconds = search->second.lastSeenAtSeconds = steadySeconds;
  if (room->master == user && room->HasNoGuest()) {
    // A restriction can begin or end while the player waits.
    room->isRestrictedToBots = IsRestrictedToBots(room->master, steadySeconds);
    Room* earlier = FindBestRoom(*room, steadySeconds);
    if (earlier && std::pair(earlier->master.searchBeganAtSeconds, earlier) <
                       std::pair(room->master.searchBeganAtSeconds, room)) {
      const MatchAssignment assignment = AssignGuest(room->master, *earlier, steadySeconds);
      Remove(*room);
      return assignment;
    }
  }
  return {room->name, room->master == user, room->createdAtSeconds};
}

std::vector<WaitingPlayer> Matchmaker::GetWaitingPlayers(const std::string& region,
                                                         const std::string& version) const {
  std::vector<WaitingPlayer> players;
  for (const Room& room : m_rooms)
    if (room.HasNoGuest() && room.game.region == region && room.game.version == version)
      players.push_back({room.master.trophy, room.winStreak, room.game.dungeon.id, room.createdAtSeconds});
  return players;
}

std::vector<BotRequest> Matchmaker::AssignBots(std::int64_t steadySeconds, std::int64_t secondsUntilBot) {
  m_secondsUntilBot = secondsUntilBot;
  RemoveAbsentPlayers(steadySeconds);
  std::vector<BotRequest> calls;
  for (Room& room : m_rooms) {
    if (!room.HasNoGuest() || !room.master.hasEntered ||
        steadySeconds - room.master.searchBeganAtSeconds < secondsUntilBot)
      continue;
    Quota::Reservation reservation = m_usageLimits.bots.MakeEmptyReservation(room.master.address);
    if (!reservation.TryReserve(1)) continue;
    const std::size_t account = m_assignedBotCount++ % Constants::botUserIds.size();
    AssignGuest({std::string(Constants::botUserIds[account])}, room, steadySeconds);
    calls.push_back({room.name, account, std::move(reservation)});
  }
  return calls;
}

// ---- What happens in the rooms

bool Matchmaker::CanEnter(const std::string& user, const std::string& roomName, bool mayCreate) const {
  const auto room = std::ranges::find(m_rooms, roomName, &Room::name);
  return room != m_rooms.end() && (mayCreate ? room->master : room->guest) == user;
}

void Matchmaker::OnEntered(const std::string& user, const std::string& roomName) {
  Room* room = FindRoom(roomName);
  if (!room) return;
  for (Player* player : {&room->master, &room->guest}) player->hasEntered |= *player == user;
  if (!room->HasBothPlayers()) return;
  for (const std::string& id : {room->master.id, room->guest.id})
    if (const auto search = m_searches.find(id); search != m_searches.end())
      search->second.hasMetOpponent = true;
}

void Matchmaker::Cancel(const std::string& user, const std::string& roomName, std::int64_t steadySeconds) {
  if (IsBot(user)) return OnLeft(user, roomName, steadySeconds);
  Room* room = FindRoomOf(user);
  if (room && !roomName.empty() && room->name != roomName)
    return;  // the request belongs to an earlier search
  m_searches.erase(user);
  // If both players are in the room, `OnLeft` follows, perhaps after `OnBattleDelayed`.
  if (room && !room->HasBothPlayers()) Leave(*room, user, steadySeconds);
}

void Matchmaker::OnLeft(const std::string& user, const std::string& roomName, std::int64_t steadySeconds) {
  Room* room = FindRoom(roomName);
  if (room && (room->master == user || room->guest == user)) Leave(*room, user, steadySeconds);
}

/// Records that the player has kept an opponent waiting, but no battle took place. Only players who do this
/// often are restricted to bots, because programs crash and players change their minds.
void Matchmaker::RecordMissedMatch(const Player& player, std::int64_t steadySeconds, int times) {
  m_usageLimits.missedMatches.Use({player.address, player.id}, steadySeconds, times);
}

void Matchmaker::OnBattleDelayed(const std::string& user, const std::string& roomName,
                                 std::int64_t steadySeconds) {
  constexpr int kMissedMatchesPerDelay = 3;
  const Room* room = FindRoom(roomName);
  if (!room || room->hasBegun || IsBot(room->guest.id)) return;
  RecordMissedMatch(room->master == user ? room->master : room->guest, steadySeconds, kMissedMatchesPerDelay);
  Remove(*room);  // the other player isn't responsible, and will ask for another room
}

void Matchmaker::OnMatchFailed(const std::string& roomName) {
  if (const Room* room = FindRoom(roomName)) Remove(*room);
}

void Matchmaker::OnBattleStarted(const std::string& roomName) {
  Room* room = FindRoom(roomName);
  if (!room) return;
  room->hasBegun = true;
  for (const Player& player : {room->master, room->guest}) m_searches.erase(player.id);
}

std::string Matchmaker::GetMasterAddress(const std::string& roomName) const {
  const auto room = std::ranges::find(m_rooms, roomName, &Room::name);
  return room == m_rooms.end() ? "" : room->master.address;
}

std::optional<std::int64_t> Matchmaker::GetMatchTime(const std::string& roomName) const {
  const auto room = std::ranges::find(m_rooms, roomName, &Room::name);
  return room == m_rooms.end() ? std::nullopt : std::optional(room->matchedAtSeconds);
}

}  // namespace Viza
