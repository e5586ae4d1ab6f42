#include "services/rooms/matchmaker.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "engine/device/encoding.h"
#include "rules/bots/is_bot.h"
#include "rules/constants/bots.h"

namespace Viza {

static constexpr std::int64_t kPatience = 10;   // seconds without a request until a player counts as gone
static constexpr std::int64_t kPairStays = 60;  // seconds until the matchmaker forgets two matched players
static constexpr std::int64_t kMustCome = 10;   // seconds for a matched player to enter the room
static constexpr int kReach = 200, kReachPerSecond = 100;  // allowed difference in trophies, and its growth

/// Whether two players are looking for the same kind of game. Their regions may differ.
static bool IsSameGame(const RoomName& one, const RoomName& other) {
  return std::tie(one.version, one.mode, one.dungeon) == std::tie(other.version, other.mode, other.dungeon);
}

void Matchmaker::DropOld(std::int64_t now) {
  for (Room& room : m_rooms) {
    if (room.IsOpen() || room.guest.hasCome || now - room.guest.sentAt < kMustCome) continue;
    RecordMissedMatch(room.guest, now);
    RemoveGuest(room, room.guest.sentAt + kMustCome);
  }
  std::erase_if(m_rooms, [=](const Room& room) {
    return now - room.seenAt > (room.IsOpen() ? kPatience : kPairStays);
  });
}

/// Removes the guest, so that the master waits for an opponent again. If this has happened to the master
/// before, only a bot may come until the master's next request.
void Matchmaker::RemoveGuest(Room& room, std::int64_t now) {
  room.guest = {};
  room.mustMove = false;
  room.seenAt = now;  // gives the master time for another request
  room.isForBots |= room.master.timesLeft++ > 0;
}

/// Removes the player from their room. Removes the room too if its battle has begun, or if the other player
/// is missing, late or a bot.
void Matchmaker::Leave(const std::string& user, std::int64_t now) {
  Room* room = RoomOf(user);
  if (!room) return;
  const bool isMaster = room->master == user;
  const Player& self = isMaster ? room->master : room->guest;
  const Player& other = isMaster ? room->guest : room->master;
  const bool isLate = !other.hasCome && now - other.sentAt >= kMustCome;
  if (!room->hasBegun && !other.id.empty()) {
    if (isLate) RecordMissedMatch(other, now);
    if (other.hasCome || isMaster) RecordMissedMatch(self, now);
  }
  if (room->hasBegun || other.id.empty() || IsBot(other.id) || isLate) {
    m_rooms.erase(m_rooms.begin() + (room - m_rooms.data()));
    return;
  }
  if (isMaster) {
    room->master = std::move(room->guest);
    // The new master may have left too. Until their next request, only a bot may be sent to the room.
    room->isForBots = true;
    if (!room->master.hasCome) room->name.clear();
  }
  RemoveGuest(*room, now);
}

Matchmaker::Room* Matchmaker::RoomOf(const std::string& user) {
  const auto room = std::ranges::find_if(
      m_rooms, [&](const Room& candidate) { return candidate.master == user || candidate.guest == user; });
  return room == m_rooms.end() ? nullptr : &*room;
}

/// Returns how long a search only accepts similar trophies, in seconds. With few players it accepts anybody,
/// because a bot would come before a player with similar trophies. The maximum is less than the usual time
/// until a bot comes.
std::int64_t Matchmaker::SecondsToAnybody(const RoomName& game) const {
  constexpr std::int64_t kLongest = 4, kRoomsPerSecond = 10;
  // Includes the battles that began in the last minute.
  const auto rooms =
      std::ranges::count_if(m_rooms, [&](const Room& room) { return IsSameGame(room.game, game); });
  return std::min<std::int64_t>(kLongest, rooms / kRoomsPerSecond);
}

Matchmaker::Room* Matchmaker::Nearest(const Room& wanted, std::int64_t now) {
  Room* best = nullptr;
  const std::int64_t secondsToAnybody = SecondsToAnybody(wanted.game);
  const std::int64_t trophy = wanted.master.trophy;  // 64 bits, because clients can send any number
  const auto distance = [=](const Room& room) { return std::abs(room.master.trophy - trophy); };
  for (Room& room : m_rooms) {
    if (room.name.empty() || !room.IsOpen() || room.isShunned || room.isForBots ||
        !IsSameGame(room.game, wanted.game) || room.master == wanted.master.id)
      continue;
    if (std::ranges::find(wanted.regions, room.game.region) == wanted.regions.end()) continue;
    const std::int64_t waited = now - std::min(room.master.since, wanted.master.since);
    const bool isInReach = distance(room) <= kReach + kReachPerSecond * waited || waited >= secondsToAnybody;
    if (isInReach && (!best || distance(room) < distance(*best))) best = &room;
  }
  return best;
}

void Matchmaker::AssignGuest(const Player& guest, Room& room, std::int64_t now) {
  room.guest = guest;
  room.guest.hasCome = false;
  room.guest.sentAt = room.seenAt = now;
}

/// Records that the player has kept an opponent waiting, but no battle took place. Only players who do this
/// often are restricted to bots, because programs crash and players change their minds.
void Matchmaker::RecordMissedMatch(const Player& player, std::int64_t now, int times) {
  if (!IsBot(player.id)) m_budgets.missedMatches.Use({player.address, player.id}, now, times);
}

MatchPlace Matchmaker::Find(const MatchRequest& request, std::int64_t now) {
  DropOld(now);
  for (Room& room : m_rooms) {
    if (!room.mustMove || room.guest != request.user || !IsSameGame(room.game, request.game)) continue;
    room.mustMove = false;
    room.guest.sentAt = now;
    return {room.name, false, room.createdAt};
  }
  if (IsBot(request.user)) return {};  // bots only enter rooms to which they are called
  Player player{request.user, request.address, request.trophy, now, now};
  if (Room* last = RoomOf(request.user); last && !last->hasBegun) {
    // The other player may have left too. Until their next request, only a bot may be sent to the room.
    last->isForBots = true;
    const Player& before = last->master == request.user ? last->master : last->guest;
    player.since = before.since;
    player.timesLeft = before.timesLeft;
  }
  Leave(request.user, now);

  Room own{{}, request.game, player, {}, request.regions, now, now};
  own.game.region = request.regions.front();
  own.winStreak = request.winStreak;
  own.isShunned = m_budgets.missedMatches.IsUsedUp({request.address, request.user}, now);
  if (Room* room = own.isShunned ? nullptr : Nearest(own, now)) {
    AssignGuest(player, *room, now);
    return {room->name, false, room->createdAt};
  }
  own.game.code = ToHex(m_chance.Bytes(8));  // unique, and impossible to guess
  own.name = own.game.Write();
  m_rooms.push_back(std::move(own));
  return {m_rooms.back().name, true, now};
}

std::vector<WaitingPlayer> Matchmaker::Waiting(const std::string& region, const std::string& version,
                                               std::int64_t now) {
  DropOld(now);
  std::vector<WaitingPlayer> players;
  for (const Room& room : m_rooms)
    if (room.IsOpen() && room.game.region == region && room.game.version == version)
      players.push_back({room.master.trophy, room.winStreak, room.game.dungeon.id, room.createdAt});
  return players;
}

void Matchmaker::Cancel(const std::string& user, const std::string& name, std::int64_t now) {
  const Room* room = RoomOf(user);
  if (room && (name.empty() || room->name == name)) Leave(user, now);
}

void Matchmaker::OnBattleDelayed(const std::string& user, const std::string& name, std::int64_t now) {
  constexpr int kWorse = 2;
  const Room* room = RoomOf(user);
  if (!room || room->name != name || room->hasBegun) return;
  RecordMissedMatch(room->master == user ? room->master : room->guest, now, kWorse);
  Leave(user, now);
}

bool Matchmaker::Enter(const std::string& user, const std::string& name) {
  for (Room& room : m_rooms) {
    if (room.name != name || (room.master != user && room.guest != user)) continue;
    (room.master == user ? room.master : room.guest).hasCome = true;
    return true;
  }
  return false;
}

void Matchmaker::Begin(const std::string& name) {
  const auto room = std::ranges::find(m_rooms, name, &Room::name);
  if (room != m_rooms.end()) room->hasBegun = true;
}

std::string Matchmaker::AddressOf(const std::string& name) const {
  const auto room = std::ranges::find(m_rooms, name, &Room::name);
  return room == m_rooms.end() ? "" : room->master.address;
}

std::vector<BotRequest> Matchmaker::CallBots(std::int64_t now, std::int64_t patience) {
  DropOld(now);
  std::vector<BotRequest> calls;
  for (Room& room : m_rooms) {
    if (room.name.empty() || !room.IsOpen() || now - room.master.since < patience) continue;
    Quota::Reservation place = m_budgets.bots.For(room.master.address);
    if (!place.Take(1)) continue;
    const std::size_t account = m_botsCalled++ % Constants::botUserIds.size();
    AssignGuest({std::string(Constants::botUserIds[account])}, room, now);
    room.mustMove = true;
    calls.push_back({room.name, account, std::move(place)});
  }
  return calls;
}

MatchPlace Matchmaker::Check(const std::string& user, std::int64_t now) {
  if (Room* room = RoomOf(user)) room->isForBots = false;
  DropOld(now);
  Room* room = RoomOf(user);
  if (!room) return {};
  room->seenAt = now;
  // Clients only call this while their player is alone in the room. So the guest has left, or is still on the
  // way.
  if (room->master == user && !room->IsOpen() && now - room->guest.sentAt >= kMustCome) {
    RecordMissedMatch(room->guest, now);
    RemoveGuest(*room, now);
  }
  // If the guest's client calls this, the guest is alone in the room, so the master has left. A bot was only
  // called to play with that master, so its room is removed.
  if (room->guest == user && !room->mustMove) {
    if (IsBot(user)) {
      m_rooms.erase(m_rooms.begin() + (room - m_rooms.data()));
      return {};
    }
    RecordMissedMatch(room->master, now);
    room->master = std::exchange(room->guest, {});
  }
  // Updates whether the player may only meet bots. If this restriction never ended, they would wait forever
  // on a server without bots.
  room->isShunned = m_budgets.missedMatches.IsUsedUp({room->master.address, room->master.id}, now);
  if (room->IsOpen() && !room->isShunned) {
    Room* earlier = Nearest(*room, now);
    if (earlier && std::pair(earlier->master.since, earlier) < std::pair(room->master.since, room)) {
      AssignGuest(room->master, *earlier, now);
      earlier->mustMove = true;
      const MatchPlace place{earlier->name, false, earlier->createdAt};
      m_rooms.erase(m_rooms.begin() + (room - m_rooms.data()));
      return place;
    }
  }
  return {room->name, room->master == user, room->createdAt};
}

}  // namespace Viza
