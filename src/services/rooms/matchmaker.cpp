#include "services/rooms/matchmaker.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "engine/device/encoding.h"
#include "rules/bots/is_bot.h"
#include "rules/constants/bots.h"

namespace Viza {

// A player counts as gone after this time without a request.
static constexpr std::int64_t kMaxRequestGapSeconds = 10;
// The matchmaker forgets two matched players after this time.
static constexpr std::int64_t kMatchLifetimeSeconds = 60;
static constexpr std::int64_t kEnterTimeoutSeconds = 10;  // seconds for a matched player to enter the room
// Allowed difference in trophies, and its growth.
static constexpr int kInitialMaxTrophyDifference = 200, kTrophyDifferencePerSecond = 100;

/// Whether two players are looking for the same kind of game. Their regions may differ.
static bool IsSameKindOfGame(const RoomName& one, const RoomName& other) {
  return std::tie(one.version, one.mode, one.dungeon) == std::tie(other.version, other.mode, other.dungeon);
}

void Matchmaker::RemoveAbsentPlayers(std::int64_t now) {
  for (Room& room : m_rooms) {
    if (room.HasNoGuest() || room.guest.hasEntered || now - room.guest.sentToRoomAt < kEnterTimeoutSeconds)
      continue;
    RecordMissedMatch(room.guest, now);
    RemoveGuest(room, room.guest.sentToRoomAt + kEnterTimeoutSeconds);
  }
  std::erase_if(m_rooms, [=](const Room& room) {
    return now - room.lastRequestAt > (room.HasNoGuest() ? kMaxRequestGapSeconds : kMatchLifetimeSeconds);
  });
}

/// Removes the guest, so that the master waits for an opponent again. If this has happened to the master
/// before, only a bot may come until the master's next request.
void Matchmaker::RemoveGuest(Room& room, std::int64_t now) {
  room.guest = {};
  room.mustNotifyGuest = false;
  room.lastRequestAt = now;  // gives the master time for another request
  room.isReservedForBot |= room.master.absentOpponentCount++ > 0;
}

/// Removes the player from their room. Removes the room too if its battle has begun, or if the other player
/// is missing, late or a bot.
void Matchmaker::Leave(const std::string& user, std::int64_t now) {
  Room* room = FindRoomOf(user);
  if (!room) return;
  const bool isMaster = room->master == user;
  const Player& self = isMaster ? room->master : room->guest;
  const Player& other = isMaster ? room->guest : room->master;
  const bool isLate = !other.hasEntered && now - other.sentToRoomAt >= kEnterTimeoutSeconds;
  if (!room->hasBegun && !other.id.empty()) {
    if (isLate) RecordMissedMatch(other, now);
    if (other.hasEntered || isMaster) RecordMissedMatch(self, now);
  }
  if (room->hasBegun || other.id.empty() || IsBot(other.id) || isLate) {
    m_rooms.erase(m_rooms.begin() + (room - m_rooms.data()));
    return;
  }
  if (isMaster) {
    room->master = std::move(room->guest);
    // The new master may have left too. Until their next request, only a bot may be sent to the room.
    room->isReservedForBot = true;
    if (!room->master.hasEntered) room->name.clear();
  }
  RemoveGuest(*room, now);
}

Matchmaker::Room* Matchmaker::FindRoomOf(const std::string& user) {
  const auto room = std::ranges::find_if(
      m_rooms, [&](const Room& candidate) { return candidate.master == user || candidate.guest == user; });
  return room == m_rooms.end() ? nullptr : &*room;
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

Matchmaker::Room* Matchmaker::FindBestRoom(const Room& wanted, std::int64_t now) {
  Room* best = nullptr;
  const std::int64_t trophyLimitSeconds = GetTrophyLimitSeconds(wanted.game);
  const std::int64_t trophy = wanted.master.trophy;  // 64 bits, because clients can send any number
  const auto distance = [=](const Room& room) { return std::abs(room.master.trophy - trophy); };
  for (Room& room : m_rooms) {
    if (room.name.empty() || !room.HasNoGuest() || room.isRestrictedToBots || room.isReservedForBot ||
        !IsSameKindOfGame(room.game, wanted.game) || room.master == wanted.master.id)
      continue;
    if (std::ranges::find(wanted.regions, room.game.region) == wanted.regions.end()) continue;
    const std::int64_t waited = now - std::min(room.master.searchingSince, wanted.master.searchingSince);
    const bool hasSuitableTrophies =
        distance(room) <= kInitialMaxTrophyDifference + kTrophyDifferencePerSecond * waited ||
        waited >= trophyLimitSeconds;
    if (hasSuitableTrophies && (!best || distance(room) < distance(*best))) best = &room;
  }
  return best;
}

void Matchmaker::AssignGuest(const Player& guest, Room& room, std::int64_t now) {
  room.guest = guest;
  room.guest.hasEntered = false;
  room.guest.sentToRoomAt = room.lastRequestAt = now;
}

/// Records that the player has kept an opponent waiting, but no battle took place. Only players who do this
/// often are restricted to bots, because programs crash and players change their minds.
void Matchmaker::RecordMissedMatch(const Player& player, std::int64_t now, int times) {
  if (!IsBot(player.id)) m_usageLimits.missedMatches.Use({player.address, player.id}, now, times);
}

MatchAssignment Matchmaker::AssignRoom(const MatchRequest& request, std::int64_t now) {
  RemoveAbsentPlayers(now);
  for (Room& room : m_rooms) {
    if (!room.mustNotifyGuest || room.guest != request.user || !IsSameKindOfGame(room.game, request.game))
      continue;
    room.mustNotifyGuest = false;
    room.guest.sentToRoomAt = now;
    return {room.name, false, room.createdAt};
  }
  if (IsBot(request.user)) return {};  // bots only enter rooms to which they are called
  Player player{request.user, request.address, request.trophy, now, now};
  if (Room* last = FindRoomOf(request.user); last && !last->hasBegun) {
    // The other player may have left too. Until their next request, only a bot may be sent to the room.
    last->isReservedForBot = true;
    const Player& before = last->master == request.user ? last->master : last->guest;
    player.searchingSince = before.searchingSince;
    player.absentOpponentCount = before.absentOpponentCount;
  }
  Leave(request.user, now);

  Room own{{}, request.game, player, {}, request.regions, now, now};
  own.game.region = request.regions.front();
  own.winStreak = request.winStreak;
  own.isRestrictedToBots = m_usageLimits.missedMatches.IsUsedUp({request.address, request.user}, now);
  if (Room* room = own.isRestrictedToBots ? nullptr : FindBestRoom(own, now)) {
    AssignGuest(player, *room, now);
    return {room->name, false, room->createdAt};
  }
  own.game.code = ToHex(m_random.GetBytes(8));  // unique, and impossible to guess
  own.name = own.game.ToString();
  m_rooms.push_back(std::move(own));
  return {m_rooms.back().name, true, now};
}

std::vector<WaitingPlayer> Matchmaker::GetWaitingPlayers(const std::string& region,
                                                         const std::string& version) const {
  std::vector<WaitingPlayer> players;
  for (const Room& room : m_rooms)
    if (room.HasNoGuest() && room.game.region == region && room.game.version == version)
      players.push_back({room.master.trophy, room.winStreak, room.game.dungeon.id, room.createdAt});
  return players;
}

void Matchmaker::Cancel(const std::string& user, const std::string& roomName, std::int64_t now) {
  const Room* room = FindRoomOf(user);
  if (room && (roomName.empty() || room->name == roomName)) Leave(user, now);
}

void Matchmaker::OnBattleDelayed(const std::string& user, const std::string& roomName, std::int64_t now) {
  constexpr int kMissedMatchesPerDelay = 2;
  const Room* room = FindRoomOf(user);
  if (!room || room->name != roomName || room->hasBegun) return;
  RecordMissedMatch(room->master == user ? room->master : room->guest, now, kMissedMatchesPerDelay);
  Leave(user, now);
}

bool Matchmaker::TryEnter(const std::string& user, const std::string& roomName) {
  for (Room& room : m_rooms) {
    if (room.name != roomName || (room.master != user && room.guest != user)) continue;
    (room.master == user ? room.master : room.guest).hasEntered = true;
    return true;
  }
  return false;
}

void Matchmaker::OnBattleStarted(const std::string& roomName) {
  const auto room = std::ranges::find(m_rooms, roomName, &Room::name);
  if (room != m_rooms.end()) room->hasBegun = true;
}

std::string Matchmaker::GetMasterAddress(const std::string& roomName) const {
  const auto room = std::ranges::find(m_rooms, roomName, &Room::name);
  return room == m_rooms.end() ? "" : room->master.address;
}

std::vector<BotRequest> Matchmaker::AssignBots(std::int64_t now, std::int64_t secondsUntilBot) {
  RemoveAbsentPlayers(now);
  std::vector<BotRequest> calls;
  for (Room& room : m_rooms) {
    if (room.name.empty() || !room.HasNoGuest() || now - room.master.searchingSince < secondsUntilBot)
      continue;
    Quota::Reservation reservation = m_usageLimits.bots.MakeEmptyReservation(room.master.address);
    if (!reservation.TryReserve(1)) continue;
    const std::size_t account = m_assignedBotCount++ % Constants::botUserIds.size();
    AssignGuest({std::string(Constants::botUserIds[account])}, room, now);
    room.mustNotifyGuest = true;
    calls.push_back({room.name, account, std::move(reservation)});
  }
  return calls;
}

MatchAssignment Matchmaker::UpdateWaitingPlayer(const std::string& user, std::int64_t now) {
  if (Room* room = FindRoomOf(user)) room->isReservedForBot = false;
  RemoveAbsentPlayers(now);
  Room* room = FindRoomOf(user);
  if (!room) return {};
  room->lastRequestAt = now;
  // Clients only call this while their player is alone in the room. So the guest has left, or is still on the
  // way.
  if (room->master == user && !room->HasNoGuest() && now - room->guest.sentToRoomAt >= kEnterTimeoutSeconds) {
    RecordMissedMatch(room->guest, now);
    RemoveGuest(*room, now);
  }
  // If the guest's client calls this, the guest is alone in the room, so the master has left. A bot was only
  // called to play with that master, so its room is removed.
  if (room->guest == user && !room->mustNotifyGuest) {
    if (IsBot(user)) {
      m_rooms.erase(m_rooms.begin() + (room - m_rooms.data()));
      return {};
    }
    RecordMissedMatch(room->master, now);
    room->master = std::exchange(room->guest, {});
  }
  // Updates whether the player may only meet bots. If this restriction never ended, they would wait forever
  // on a server without bots.
  room->isRestrictedToBots =
      m_usageLimits.missedMatches.IsUsedUp({room->master.address, room->master.id}, now);
  if (room->HasNoGuest() && !room->isRestrictedToBots) {
    Room* earlier = FindBestRoom(*room, now);
    if (earlier &&
        std::pair(earlier->master.searchingSince, earlier) < std::pair(room->master.searchingSince, room)) {
      AssignGuest(room->master, *earlier, now);
      earlier->mustNotifyGuest = true;
      const MatchAssignment assignment{earlier->name, false, earlier->createdAt};
      m_rooms.erase(m_rooms.begin() + (room - m_rooms.data()));
      return assignment;
    }
  }
  return {room->name, room->master == user, room->createdAt};
}

}  // namespace Viza
