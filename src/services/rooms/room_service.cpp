#include <algorithm>

#include "engine/log.h"
#include "online/protocol_version.h"
#include "rules/battles/string_cache.h"
#include "services/rooms/friends_rooms.h"
#include "services/rooms/property_rights.h"
#include "services/rooms/service_room.h"

namespace Viza {

static constexpr std::int64_t kExpiryInterval = 1'000;
static constexpr std::int64_t kReportInterval = 60'000;
static constexpr std::int32_t kLongestPlayerTtl = 3'600'000;
static constexpr std::int32_t kLongestEmptyRoomTtl = 300'000;
static constexpr std::uint8_t kMostPlayers = 2;
static constexpr std::int64_t kBytesOfRoom = 352 * 1'024;  // for a room whose tables have their maximum size

RoomService::RoomService(RoomServiceHost host, Send send)
    : m_host(std::move(host)), m_send(std::move(send)), m_chat(m_host.isUser, HostChat(), m_send) {}
RoomService::~RoomService() = default;

ChatHost RoomService::HostChat() const {
  ChatHost host = m_host.chat;
  host.addressOf = m_host.addressOf;
  host.isInRoom = [this](const std::string& user) {
    return std::ranges::any_of(m_rooms, [&](const auto& entry) {
      const RoomSeat* member = entry.second->FindUser(user);
      return member && member->IsHere();
    });
  };
  return host;
}

void RoomService::Receive(int connection, std::span<const std::uint8_t> message, std::int64_t now) {
  // Replies with the server's protocol version, so that the game notices if it has another one.
  if (ReadVersionMessage(message)) return m_send(connection, WriteVersionMessage(), Delivery::Sure);
  if (!message.empty() && message.front() == kChatMark) return m_chat.Receive(connection, message.subspan(1));
  ToServer::Any ask;
  const bool isGood = message.size() <= kLongestRoomMessage && ReadRoomMessage(message, ask);
  Session& session = m_sessions[connection];
  session.heardAt = now;
  m_messageSize = message.size();
  if (!isGood || !std::visit([&](auto& item) { return On(session, connection, item, now); }, ask))
    CountDropped("it is invalid, or not allowed in the sender's current state");
}

void RoomService::CountDropped(std::string_view what) {
  if (m_dropped++ == 0) LogWarning("A room message was dropped: " + std::string(what));
}

void RoomService::Lost(int connection, std::int64_t now) {
  m_chat.Lost(connection);
  const auto session = m_sessions.extract(connection);
  if (session && session.mapped().room)
    SetPresence(*session.mapped().room, *session.mapped().member, Presence::Inactive, now);
}

void RoomService::Step(std::int64_t now) {
  if (now < m_nextExpiry) return;
  const std::int64_t asleep = now - std::exchange(m_nextExpiry, now + kExpiryInterval);
  if (now >= m_nextReport) {
    m_nextReport = now + kReportInterval;
    if (m_dropped > 1) LogWarning(std::to_string(m_dropped) + " room messages were dropped in a minute");
    m_dropped = 0;
  }
  m_chat.Step(now);
  // Tries again to save battle results, and removes the saved ones from the list
  std::erase_if(m_unsaved, m_host.battleEnded);
  for (auto at = m_rooms.begin(); at != m_rooms.end();) {
    Room& room = *at->second;
    ApplyUpdate(room, room.battle.Step(now, asleep), now);
    for (std::size_t i = room.members.size(); i-- > 0;) {
      RoomSeat& member = *room.members[i];
      if (member.presence == Presence::Inactive && now - member.lostAt >= room.options.playerTtl)
        SetPresence(room, member, Presence::Gone, now);
    }
    const bool isOver = room.IsEmpty() && now - room.emptySince >= room.options.emptyRoomTtl;
    if (isOver) Close(room, now);
    at = isOver ? m_rooms.erase(at) : std::next(at);
  }
}

void RoomService::Close(Room& room, std::int64_t now) {
  if (auto result = room.battle.EndOfPartners(room.emptySince, now)) SaveResult(*result);
  m_host.roomIsGone({.name = room.name,
                     .users = room.battle.HasEnded() ? std::vector<std::string>() : room.battle.Users()});
}

std::string RoomService::RoomKeptFor(const std::string& user) const {
  std::string last;
  std::int64_t lostAt = -1;
  for (const auto& [name, room] : m_rooms) {
    const RoomSeat* member = room->FindUser(user);
    if (!room->battle.IsPlayedBy(user) || !member || member->presence != Presence::Inactive ||
        member->lostAt < lostAt)
      continue;
    last = name;
    lostAt = member->lostAt;
  }
  return last;
}

/// Returns where the owner of a friends' room is. `Away` means that they may come back, because players pass
/// through the lobby after a lost connection.
FriendsHost RoomService::FindHost(const std::string& user, const std::string& code, std::int64_t now) const {
  using enum FriendsHost;
  constexpr std::int64_t kWayBack = 5'000;
  const Room* opened = nullptr;
  for (const auto& [_, room] : m_rooms) {
    const RoomSeat* seat = room->FindUser(user);
    const bool isOpened = room->game.isWithFriend && room->game.code == code;
    if (seat && seat->IsHere()) return isOpened ? Waits : Gone;
    if (isOpened) opened = room.get();
  }
  // If a battle has begun in the friends' room, the owner only counts as waiting while they have a place in
  // it.
  if (opened && opened->battle.HasBegun()) return opened->FindUser(user) ? Waits : Gone;
  bool isOnWay = !opened || !opened->members.empty() || opened->entries > 1;
  for (const auto& [_, session] : m_sessions)
    if (session.user == user) isOnWay &= now - session.freeSince < kWayBack;
  return isOnWay ? Away : Gone;
}

void RoomService::Push(const std::string& user, const ToClient::Pushed& message) {
  for (const auto& [connection, session] : m_sessions)
    if (session.user == user) Tell(connection, message);
}

// ---- Connections

bool RoomService::On(Session& session, int connection, ToServer::Hello& ask, std::int64_t now) {
  if (!session.user.empty()) return false;
  if (ask.user.empty() || !m_host.isUser(ask.user, ask.token)) {
    Tell(connection, ToClient::Refused{});
    return true;
  }
  session.user = std::move(ask.user);
  session.freeSince = now;
  SignOutOtherSessions(session.user, connection, now);
  Tell(connection, ToClient::Welcome{m_host.regions});
  return true;
}

bool RoomService::On(Session&, int connection, ToServer::Ping& ask, std::int64_t now) {
  Tell(connection, ToClient::Pong{ask.sentAt, now}, Delivery::Latest);
  return true;
}

// ---- Entering and leaving

/// Signs out the user's other connections, because a player can use only one client at a time, the newest. An
/// old connection may belong to another window, or to a client that crashed and hasn't timed out yet. Bots
/// share their accounts, so only their silent connections in rooms are signed out. A working client sends a
/// ping each second.
void RoomService::SignOutOtherSessions(const std::string& user, int newest, std::int64_t now) {
  constexpr std::int64_t kSilence = 1'500;
  const bool isShared = m_host.isBot(user);
  for (auto& [connection, session] : m_sessions) {
    if (session.user != user || connection == newest) continue;
    if (isShared && (!session.room || now - session.heardAt < kSilence)) continue;
    if (session.room)
      SetPresence(*std::exchange(session.room, nullptr), *std::exchange(session.member, nullptr),
                  Presence::Inactive, now);
    session.user.clear();
    Tell(connection, ToClient::Replaced{});
  }
}

/// Returns false if the player is active in another room. If not, gives up the places that other rooms keep
/// for the player, except in a running game with a human partner. Always returns true for bots, because they
/// can be in several rooms.
bool RoomService::LeaveOtherRooms(const std::string& user, const Room* room, std::int64_t now) {
  if (m_host.isBot(user)) return true;
  for (const auto& [_, other] : m_rooms) {
    RoomSeat* member = other.get() == room ? nullptr : other->FindUser(user);
    if (!member) continue;
    if (member->IsHere()) return false;
    SetPresence(*other, *member, Presence::Gone, now);
  }
  return true;
}

/// Finds a room by its name. In friends' dungeon rooms the level may differ, because the friends may have
/// reached different levels.
auto RoomService::FindRoom(const std::string& name) -> decltype(m_rooms)::iterator {
  const auto found = m_rooms.find(name);
  RoomName wanted = RoomName::Read(name);
  if (found != m_rooms.end() || !wanted.isWithFriend || wanted.mode != GameMode::Dungeon) return found;
  return std::ranges::find_if(m_rooms, [&](const auto& entry) {
    wanted.dungeon.level = entry.second->game.dungeon.level;
    return wanted == entry.second->game;
  });
}

/// In a friends' dungeon room, sets the dungeon's level to the lowest that a member has asked for, and
/// renames the room accordingly.
void RoomService::AgreeOnLevel(Room& room, const RoomSeat& newcomer) {
  if (!room.game.isWithFriend || room.game.mode != GameMode::Dungeon) return;
  room.game.dungeon.level =
      (*std::ranges::min_element(room.members, {}, [](auto& member) { return member->level; }))->level;
  auto entry = m_rooms.extract(room.name);
  entry.key() = room.name = room.game.Write();
  m_rooms.insert(std::move(entry));
  room.properties.Set(StringCache::RoomNameKey, room.name);
  TellAll(room, ToClient::Changed{0, 0, {{StringCache::RoomNameKey, room.name}}}, &newcomer);
}

/// Creates a room. It replaces an older room with the same name, because friends use a name again. If the
/// older room was an abandoned co-op game or dungeon, its result is saved. Also closes the creator's other
/// empty rooms, except those to which a partner may return. The other rooms of bots stay open, because bots
/// may play in several rooms at the same time.
RoomService::Room* RoomService::MakeRoom(const std::string& creator, ToServer::Enter& ask, std::int64_t now) {
  std::erase_if(m_rooms, [&](auto& entry) {
    Room& room = *entry.second;
    if (entry.first == ask.name) {
      if (auto result = room.battle.EndOfPartners(room.emptySince, now)) SaveResult(*result);
      return true;
    }
    const bool isOver =
        room.creator == creator && room.IsEmpty() && !room.battle.AwaitsPartners() && !m_host.isBot(creator);
    if (isOver) Close(room, now);
    return isOver;
  });
  Quota::Reservation memory = m_host.memoryFor(ask.name);
  if (!memory.Take(kBytesOfRoom)) {
    m_host.roomIsGone({.name = ask.name, .users = {}});
    return nullptr;
  }
  Room& room = *(m_rooms[ask.name] = std::make_unique<Room>());
  room.memory = std::move(memory);
  room.name = ask.name;
  room.game = RoomName::Read(ask.name);
  room.creator = creator;
  room.options = std::move(ask.options);
  room.properties = std::exchange(room.options.properties, {});
  std::erase_if(room.properties.entries, [](const RoomEntry& entry) { return !MayMakeRoomWith(entry); });
  room.begunWith = room.properties;
  room.options.maxPlayers = std::clamp<std::uint8_t>(room.options.maxPlayers, 1, kMostPlayers);
  room.options.playerTtl = std::clamp(room.options.playerTtl, 0, kLongestPlayerTtl);
  room.options.emptyRoomTtl = std::clamp(room.options.emptyRoomTtl, 0, kLongestEmptyRoomTtl);
  room.startedAt = now;
  m_host.roomIsMade(room.name);
  return &room;
}

bool RoomService::On(Session& session, int connection, ToServer::Enter& ask, std::int64_t now) {
  if (session.user.empty() || session.room || ask.name.empty() || HasNameTwice(ask.options.properties))
    return false;
  const auto fail = [&](RoomFailure failure) {
    Tell(connection, ToClient::NotEntered{ask.how == EnterMode::Create, failure});
    return true;
  };
  // Check the right to enter first, so that strangers can't find out whether a room exists.
  const std::string asked = ask.name;
  const auto found = FindRoom(asked);
  if (found != m_rooms.end()) ask.name = found->first;
  const bool comesBack = ask.how == EnterMode::Rejoin;
  const auto isSent = [&] {
    return comesBack ? found != m_rooms.end() && found->second->FindUser(session.user)
                     : m_host.tryEnter(session.user, ask.name);
  };
  if (!m_host.tryCountEntry({m_host.addressOf(connection), session.user}) || !isSent())
    return fail(comesBack ? RoomFailure::UnknownRejoiner : RoomFailure::Excluded);
  SignOutOtherSessions(session.user, connection, now);
  const bool mayMake = ask.how == EnterMode::Create || ask.how == EnterMode::JoinOrCreate;
  // An abandoned room is replaced by a new one, because friends use its name again for another game or
  // attempt.
  const bool isOver = mayMake && found != m_rooms.end() && found->second->IsFree();
  const bool isNew = found == m_rooms.end() || isOver;
  if (isNew && !mayMake) return fail(RoomFailure::Missing);
  if (!isNew && ask.how == EnterMode::Create) return fail(RoomFailure::NameTaken);
  if (!LeaveOtherRooms(session.user, isNew ? nullptr : found->second.get(), now))
    return fail(RoomFailure::StillActive);

  Room* const made = isNew ? MakeRoom(session.user, ask, now) : found->second.get();
  if (!made) return fail(RoomFailure::Full);
  Room& room = *made;
  RoomSeat* member = room.FindUser(session.user);
  if (member && member->IsHere()) return fail(RoomFailure::StillActive);
  // Before the battle, a returning player can only enter as a new member
  if (member && !room.battle.HasBegun()) {
    SetPresence(room, *member, Presence::Gone, now);
    member = nullptr;
  }
  if (comesBack) {
    if (!member) return fail(RoomFailure::UnknownRejoiner);
    if (room.IsEmpty())
      if (auto pause = room.battle.PauseSince(room.emptySince, now))
        room.properties.Set(StringCache::PauseKey, *std::move(pause));
    member->connection = connection;
    member->presence = Presence::Active;
    room.battle.OnCameBack(*member, now);
  } else {
    if (member) return fail(RoomFailure::InactiveMember);
    RoomSeat* lost = room.TakesNewcomers() ? room.FindReplaceable() : nullptr;
    if (lost && room.members.size() >= room.options.maxPlayers) SetPresence(room, *lost, Presence::Gone, now);
    if (room.members.size() >= room.options.maxPlayers) return fail(RoomFailure::Full);
    if (!isNew && !room.TakesNewcomers()) return fail(RoomFailure::Closed);
    member = room.members.emplace_back(new RoomSeat{room.nextActor++, session.user, connection, now}).get();
    member->level = RoomName::Read(asked).dungeon.level;
    AgreeOnLevel(room, *member);
  }
  session.room = &room;
  session.member = member;
  OnMemberEntered(room, *member, isNew);
  return true;
}

/// Makes a member the master, who also takes over the previous master's objects and events.
void RoomService::MakeMaster(Room& room, int actor) {
  for (ToClient::Instantiated& object : room.objects)
    if (object.sender == room.master) object.sender = actor;
  for (Room::Event& event : room.kept)
    if (event.sender == room.master) event.sender = actor;
  room.master = actor;
  room.battle.OnMasterSwitched();
}

void RoomService::OnMemberEntered(Room& room, RoomSeat& member, bool isNew) {
  if (!room.IsActive(room.master)) MakeMaster(room, member.actor);
  ToClient::Entered news{isNew,
                         member.firstNumber = ++room.entries * kObjectsOfOneEntry,
                         member.actor,
                         room.master,
                         room.startedAt,
                         room.options.maxPlayers,
                         room.options.isOpen,
                         {},
                         room.properties};
  for (const auto& other : room.members)
    news.members.push_back({other->actor, other->presence, other->user, other->properties});
  Tell(member.connection, news);
  for (const Room::Event& event : room.kept)
    Tell(member.connection, ToClient::Raised{event.sender, event.code, event.content});
  for (const ToClient::Instantiated& object : room.objects) Tell(member.connection, object);
  TellAll(room, ToClient::PresenceChanged{member.actor, Presence::Active, member.user}, &member);
}

void RoomService::SetPresence(Room& room, RoomSeat& member, Presence presence, std::int64_t now) {
  if (presence == Presence::Gone && room.battle.ReservePlaceOf(member)) presence = Presence::Inactive;
  if (presence == member.presence) return;
  const bool wasMaster = room.master == member.actor;
  if (member.IsHere()) room.emptySince = now;
  room.battle.OnMemberLeaving(member, presence == Presence::Gone, now);
  member.presence = presence;
  member.lostAt = now;
  TellAll(room, ToClient::PresenceChanged{member.actor, presence, member.user});
  if (wasMaster) PassMasterOn(room);
  if (presence == Presence::Gone)
    std::erase_if(room.members, [&](auto& other) { return other.get() == &member; });
  ApplyUpdate(room, room.battle.CheckLoading(now), now);
}

void RoomService::ApplyUpdate(Room& room, const RoomUpdate& orders, std::int64_t now) {
  if (orders.relievesMaster) PassMasterOn(room);
  if (orders.begins) {
    m_host.battleBegun(room.name, room.battle.Users());
    room.battle.NoteTickets([&](const std::string& user) { return m_host.hasTicket(user, room.game); });
  }
  for (const auto& [actor, entry] : orders.values) {
    RoomSeat* member = room.FindActor(actor);
    (member ? member->properties : room.properties).Set(entry.key, entry.value);
    TellAll(room, ToClient::Changed{0, actor, {entry}});
  }
  const auto first = std::ranges::find_if(room.members, [](auto& member) { return member->IsHere(); });
  if (!orders.sendsAllAway || first == room.members.end()) return;
  const int connection = (*first)->connection;
  ToServer::Leave leave;
  On(m_sessions.at(connection), connection, leave, now);  // this call also sends the other members away
}

/// Makes the active member with the next higher actor number the master. If there is none, the first active
/// member becomes the master.
void RoomService::PassMasterOn(Room& room) {
  const RoomSeat* next = nullptr;
  for (const auto& member : room.members) {
    if (!member->IsHere()) continue;
    if (!next) next = member.get();
    if (member->actor > room.master) {
      next = member.get();
      break;
    }
  }
  if (!next) return;  // the next player who enters becomes the master
  MakeMaster(room, next->actor);
  TellAll(room, ToClient::MasterChanged{next->actor});
}

bool RoomService::On(Session& session, int connection, ToServer::Leave&, std::int64_t now) {
  if (!session.room) return false;
  Room& room = *std::exchange(session.room, nullptr);
  session.freeSince = now;
  if (const RoomSeat* other = room.battle.WhoDelays(now)) m_host.battleDelayed(room.name, other->user);
  SetPresence(room, *std::exchange(session.member, nullptr), Presence::Gone, now);
  Tell(connection, ToClient::Left{});
  return true;
}

}  // namespace Viza
