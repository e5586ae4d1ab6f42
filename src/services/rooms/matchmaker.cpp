#include "services/rooms/matchmaker.h"

#include <algorithm>
#include <cstdlib>

#include "engine/device/encoding.h"
#include "rules/bots/is_bot.h"
#include "rules/constants/bots.h"

namespace Viza {

static constexpr std::int64_t kPatience = 10;  // seconds without a word until a waiting player counts as gone
static constexpr std::int64_t kPairStays = 60;             // seconds in which both should have met
static constexpr std::int64_t kMustCome = 10;              // seconds, or the place is given to the next
static constexpr int kReach = 200, kReachPerSecond = 100;  // trophies
static constexpr std::int64_t kSecondsToAnybody = 15;

std::string ModeTag(const MatchRequest& request) {
  switch (request.mode) {
    case GameMode::Coop:
      return "GC";
    case GameMode::Mirror:
      return "GM";
    case GameMode::Dungeon:
      return "GD" + request.dungeonId + "_" + std::to_string(request.dungeonLevel);
    default:
      return "GB";
  }
}

void Matchmaker::DropOld(std::int64_t now) {
  std::erase_if(m_rooms, [=](const Room& room) {
    return now - room.seenAt > (room.IsOpen() ? kPatience : kPairStays);
  });
}

void Matchmaker::Forget(const std::string& user) {
  std::erase_if(m_rooms, [&](const Room& room) { return room.master == user || room.guest == user; });
}

Matchmaker::Room* Matchmaker::RoomOf(const std::string& user) {
  const auto room = std::ranges::find_if(
      m_rooms, [&](const Room& candidate) { return candidate.master == user || candidate.guest == user; });
  return room == m_rooms.end() ? nullptr : &*room;
}

Matchmaker::Room* Matchmaker::Nearest(const Room& wanted, std::int64_t now) {
  Room* best = nullptr;
  const std::int64_t trophy = wanted.master.trophy;  // the players' programs name any number
  const auto distance = [=](const Room& room) { return std::abs(room.master.trophy - trophy); };
  for (Room& room : m_rooms) {
    if (!room.IsOpen() || room.isShunned || room.group != wanted.group || room.master == wanted.master.id)
      continue;
    if (std::ranges::find(wanted.regions, room.region) == wanted.regions.end()) continue;
    const std::int64_t waited = now - std::min(room.createdAt, wanted.createdAt);
    const bool isInReach = distance(room) <= kReach + kReachPerSecond * waited || waited >= kSecondsToAnybody;
    if (isInReach && (!best || distance(room) < distance(*best))) best = &room;
  }
  return best;
}

void Matchmaker::Send(const Player& guest, Room& room, std::int64_t now) {
  room.guest = guest;
  room.guest.hasCome = false;
  room.guestSince = room.seenAt = now;
}

/// He has kept somebody waiting in vain. Programs die now and then.
void Matchmaker::Miss(const Player& player, std::int64_t now) {
  if (!player.hasCome && !IsBot(player.id)) m_budgets.missedMatches.Use({player.address, player.id}, now);
}

MatchPlace Matchmaker::Find(const MatchRequest& request, std::int64_t now) {
  DropOld(now);
  const std::string group = request.version + "-" + ModeTag(request);
  for (Room& room : m_rooms) {
    if (!room.mustMove || room.guest != request.user || room.group != group) continue;
    room.mustMove = false;
    room.guestSince = now;
    return {room.name, false, room.createdAt};
  }
  if (IsBot(request.user)) return {};  // it goes only where it is called
  if (const Room* last = RoomOf(request.user); last && last->guest == request.user) Miss(last->master, now);
  Forget(request.user);

  const Player player{request.user, request.address, request.trophy};
  Room own{{}, group, request.regions.front(), player, {}, request.regions, now, now};
  own.winStreak = request.winStreak;
  own.dungeonId = request.dungeonId;
  own.isShunned = m_budgets.missedMatches.IsUsedUp({request.address, request.user}, now);
  if (Room* room = own.isShunned ? nullptr : Nearest(own, now)) {
    Send(player, *room, now);
    return {room->name, false, room->createdAt};
  }
  own.name =
      own.region + "-" + group + "-" + ToHex(m_chance.Bytes(8));  // never given twice, and not to be guessed
  m_rooms.push_back(std::move(own));
  return {m_rooms.back().name, true, now};
}

std::vector<WaitingPlayer> Matchmaker::Waiting(const std::string& region, const std::string& version,
                                               std::int64_t now) {
  DropOld(now);
  std::vector<WaitingPlayer> players;
  for (const Room& room : m_rooms)
    if (room.IsOpen() && room.region == region && room.group.starts_with(version + "-"))
      players.push_back({room.master.trophy, room.winStreak, room.dungeonId, room.createdAt});
  return players;
}

/// Who was to meet him looks on: the master in his room, a guest for another.
void Matchmaker::Cancel(const std::string& user, const std::string& name) {
  Room* room = RoomOf(user);
  if (!room || (!name.empty() && room->name != name)) return;
  if (room->guest != user) return Forget(user);
  room->guest = {};
  room->mustMove = false;
}

bool Matchmaker::Enter(const std::string& user, const std::string& name) {
  for (Room& room : m_rooms) {
    if (room.name != name || (room.master != user && room.guest != user)) continue;
    (room.master == user ? room.master : room.guest).hasCome = true;
    return true;
  }
  return false;
}

std::string Matchmaker::AddressOf(const std::string& name) const {
  const auto room = std::ranges::find(m_rooms, name, &Room::name);
  return room == m_rooms.end() ? "" : room->master.address;
}

std::vector<BotCall> Matchmaker::CallBots(std::int64_t now, std::int64_t patience) {
  DropOld(now);
  std::vector<BotCall> calls;
  for (Room& room : m_rooms) {
    if (!room.IsOpen() || now - room.createdAt < patience) continue;
    Stock::Share place = m_budgets.bots.For(room.master.address);
    if (!place.Take(1)) continue;
    const std::size_t account = m_botsCalled++ % Constants::botUserIds.size();
    Send({std::string(Constants::botUserIds[account])}, room, now);
    room.mustMove = true;
    calls.push_back({room.name, account, std::move(place)});
  }
  return calls;
}

MatchPlace Matchmaker::Check(const std::string& user, std::int64_t now) {
  DropOld(now);
  Room* room = RoomOf(user);
  if (!room) return {};
  room->seenAt = now;
  // Who is not alone does not ask.
  if (room->master == user && !room->IsOpen() && now - room->guestSince >= kMustCome) {
    Miss(room->guest, now);
    room->guest = {};
    room->mustMove = false;
  }
  // For the same reason the master has gone, and a bot had come for him.
  if (room->guest == user && !room->mustMove) {
    if (IsBot(user)) {
      Forget(user);
      return {};
    }
    room->master = std::exchange(room->guest, {});
  }
  // It passes, for where no bots come he would wait for ever.
  room->isShunned = m_budgets.missedMatches.IsUsedUp({room->master.address, room->master.id}, now);
  if (room->IsOpen() && !room->isShunned) {
    Room* earlier = Nearest(*room, now);
    if (earlier && earlier->createdAt <= room->createdAt && earlier < room) {
      Send(room->master, *earlier, now);
      earlier->mustMove = true;
      const MatchPlace place{earlier->name, false, earlier->createdAt};
      m_rooms.erase(m_rooms.begin() + (room - m_rooms.data()));
      return place;
    }
  }
  return {room->name, room->master == user, room->createdAt};
}

}  // namespace Viza
