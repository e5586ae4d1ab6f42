#include <algorithm>

#include "engine/log.h"
#include "online/protocol_version.h"
#include "rules/battles/string_cache.h"
#include "rules/bots/is_bot.h"
#include "services/rooms/friends_rooms.h"
#include "services/rooms/property_rights.h"
#include "services/rooms/room_service_room.h"

namespace Viza {

static constexpr std::int64_t kCheckIntervalMilliseconds = 1'000;
static constexpr std::int64_t kLogIntervalMilliseconds = 60'000;
static constexpr std::int64_t kMaxMessageDelayMilliseconds = 1'000;
static constexpr std::int32_t kMaxPlayerTtl = 3'600'000;
static constexpr std::int32_t kMaxEmptyRoomTtl = 300'000;
static constexpr std::uint8_t kMaxPlayers = 2;
static constexpr std::int64_t kBytesPerRoom = 352 * 1'024;  // for a room whose tables have their maximum size

RoomService::RoomService(RoomServiceHost& host, Send send)
    : m_host(host),
      m_send(std::move(send)),
      m_chat([this](const auto& user, const auto& token) { return m_host.IsValidUser(user, token); },
             MakeChatHost(), m_send) {}
RoomService::~RoomService() = default;

ChatHost RoomService::MakeChatHost() const {
  ChatHost host = m_host.MakeChatHost();
  host.addressOf = [this](int connection) { return m_host.GetAddress(connection); };
  host.isInRoom = [this](const std::string& user) {
    return std::ranges::any_of(m_rooms, [&](const auto& entry) {
      const RoomSeat* member = entry.second->FindUser(user);
      return member && member->IsActive();
    });
  };
  return host;
}

void RoomService::Receive(int connection, std::span<const std::uint8_t> message,
                          std::int64_t nowMilliseconds) {
  // Replies with the server's protocol version, so that the game notices if it has another one.
  if (ReadVersionMessage(message)) return m_send(connection, WriteVersionMessage(), Delivery::Reliable);
  if (!message.empty() && message.front() == kChatMessagePrefix)
    return m_chat.Receive(connection, message.subspan(1));
  ToServer::Any request;
  const bool isReadable = message.size() <= kMaxRoomMessageBytes && ReadRoomMessage(message, request);
  Session& session = m_sessions[connection];
  session.lastMessageAt = nowMilliseconds;
  if (isReadable &&
      std::visit([&](auto& item) { return Handle(session, connection, item, nowMilliseconds); }, request))
    return;
  // The client may have sent this before it learned that it had to leave the room.
  const bool wasInRoom =
      !session.room && nowMilliseconds - session.outsideRoomSince < kMaxMessageDelayMilliseconds;
  if (!isReadable || !wasInRoom)
    RecordDroppedMessage(session.user, "it is invalid, or not allowed in the sender's current state");
}

void RoomService::RecordDroppedMessage(const std::string& sender, std::string_view reason) {
  if (m_droppedMessageCount++ > 0) return;
  const std::string player = sender.empty() ? "a player who isn't signed in" : "player id " + sender;
  LogWarning("A room message was dropped (" + player + "): " + std::string(reason));
}

void RoomService::OnConnectionLost(int connection, std::int64_t nowMilliseconds) {
  m_chat.OnConnectionLost(connection);
  const auto session = m_sessions.extract(connection);
  if (session && session.mapped().room)
    SetPresence(*session.mapped().room, *session.mapped().member, Presence::Inactive, nowMilliseconds);
}

void RoomService::Step(std::int64_t nowMilliseconds) {
  m_chat.AnnounceOverdueDeparture(nowMilliseconds);
  if (nowMilliseconds < m_nextCheckAt) return;
  const std::int64_t missedMilliseconds =
      nowMilliseconds - std::exchange(m_nextCheckAt, nowMilliseconds + kCheckIntervalMilliseconds);
  if (nowMilliseconds >= m_nextLogAt) {
    m_nextLogAt = nowMilliseconds + kLogIntervalMilliseconds;
    if (m_droppedMessageCount > 1)
      LogWarning(std::to_string(m_droppedMessageCount) + " room messages were dropped in a minute");
    m_droppedMessageCount = 0;
  }
  // Tries again to save battle results, and removes the saved ones from the list
  std::erase_if(m_unsavedResults, [this](RoomResult& result) { return m_host.SaveResult(result); });
  for (auto at = m_rooms.begin(); at != m_rooms.end();) {
    Room& room = *at->second;
    room.preparation.RecordDelay();
    EndFailedPreparation(room, nowMilliseconds);
    ApplyUpdate(room, room.battle.Step(nowMilliseconds, missedMilliseconds));
    for (std::size_t i = room.members.size(); i-- > 0;) {
      RoomSeat& member = *room.members[i];
      if (member.presence == Presence::Inactive &&
          nowMilliseconds - member.inactiveSince >= room.options.playerTtl)
        SetPresence(room, member, Presence::Gone, nowMilliseconds);
    }
    // Players who have left an ended battle can't return to it. A friends' room remains, because guests with
    // its code must learn that its owner has gone.
    const bool isDeserted = room.battle.HasEnded() && room.members.empty() && !room.game.isWithFriend;
    const bool isOver = isDeserted || (room.HasNoActiveMembers() &&
                                       nowMilliseconds - room.emptySince >= room.options.emptyRoomTtl);
    if (isOver) CloseRoom(room, nowMilliseconds);
    at = isOver ? m_rooms.erase(at) : std::next(at);
  }
}

/// Saves the result if the room is an abandoned co-op game or dungeon, and tells the host that the room is
/// closed. The caller must then remove the room from `m_rooms`.
void RoomService::CloseRoom(Room& room, std::int64_t nowMilliseconds) {
  if (auto result = room.battle.TryEndAbandonedCoop(room.emptySince, nowMilliseconds)) SaveResult(*result);
  m_host.OnRoomClosed(room.name,
                      room.battle.HasEnded() ? std::vector<std::string>() : room.battle.GetUsers());
}

std::string RoomService::FindReservedRoom(const std::string& user) const {
  std::string last;
  std::int64_t lostAt = -1;
  for (const auto& [name, room] : m_rooms) {
    const RoomSeat* member = room->FindUser(user);
    if (!room->battle.IsPlayedBy(user) || !member || member->presence != Presence::Inactive ||
        member->inactiveSince < lostAt)
      continue;
    last = name;
    lostAt = member->inactiveSince;
  }
  return last;
}

/// Returns where the owner of a friends' room is. `Away` means that they may come back, because players pass
/// through the lobby after a lost connection.
FriendsHostStatus RoomService::GetHostStatus(const std::string& user, const std::string& code,
                                             std::int64_t nowMilliseconds) const {
  using enum FriendsHostStatus;
  constexpr std::int64_t kReturnTimeMilliseconds = 5'000;
  const Room* friendsRoom = nullptr;
  for (const auto& [_, room] : m_rooms) {
    const RoomSeat* seat = room->FindUser(user);
    const bool isOpened = room->game.isWithFriend && room->game.code == code;
    if (seat && seat->IsActive()) return isOpened ? Waiting : Gone;
    if (isOpened) friendsRoom = room.get();
  }
  // If a battle has begun in the friends' room, the owner only counts as waiting while they have a place in
  // it.
  if (friendsRoom && friendsRoom->battle.HasBegun()) return friendsRoom->FindUser(user) ? Waiting : Gone;
  bool mayReturn = !friendsRoom || !friendsRoom->members.empty() || friendsRoom->entryCount > 1;
  for (const auto& [_, session] : m_sessions)
    if (session.user == user)
      mayReturn &= nowMilliseconds - session.outsideRoomSince < kReturnTimeMilliseconds;
  return mayReturn ? Away : Gone;
}

void RoomService::SignOut(const std::string& user, std::int64_t nowMilliseconds) {
  m_chat.SignOut(user);
  for (auto& [connection, session] : m_sessions) {
    if (session.user != user) continue;
    session = {};
    SendTo(connection, ToClient::Refused{});
  }
  for (const auto& [_, room] : m_rooms)
    if (RoomSeat* member = room->FindUser(user)) SetPresence(*room, *member, Presence::Gone, nowMilliseconds);
}

void RoomService::SendPushMessage(const std::string& user, const ToClient::PushMessage& message) {
  for (const auto& [connection, session] : m_sessions)
    if (session.user == user) SendTo(connection, message);
}

// ---- Connections

bool RoomService::Handle(Session& session, int connection, ToServer::Hello& request,
                         std::int64_t nowMilliseconds) {
  if (!session.user.empty()) return false;
  if (request.user.empty() || !m_host.IsValidUser(request.user, request.token)) {
    SendTo(connection, ToClient::Refused{});
    return true;
  }
  session.user = std::move(request.user);
  session.outsideRoomSince = nowMilliseconds;
  SignOutOtherSessions(session.user, connection, nowMilliseconds);
  SendTo(connection, ToClient::SignedIn{m_host.GetRegions()});
  return true;
}

bool RoomService::Handle(Session&, int connection, ToServer::Ping& request, std::int64_t nowMilliseconds) {
  SendTo(connection, ToClient::Pong{request.sentAt, nowMilliseconds}, Delivery::Latest);
  return true;
}

// ---- Entering and leaving

/// Signs out the user's other connections, because a player can use only one client at a time, the newest. An
/// old connection may belong to another window, or to a client that crashed and hasn't timed out yet. Bots
/// share their accounts, so only their silent connections in rooms are signed out. A working client sends a
/// ping each second.
void RoomService::SignOutOtherSessions(const std::string& user, int newest, std::int64_t nowMilliseconds) {
  constexpr std::int64_t kMaxPingGapMilliseconds = 1'500;
  const bool isSharedAccount = IsBot(user);
  for (auto& [connection, session] : m_sessions) {
    if (session.user != user || connection == newest) continue;
    if (isSharedAccount &&
        (!session.room || nowMilliseconds - session.lastMessageAt < kMaxPingGapMilliseconds))
      continue;
    if (session.room)
      SetPresence(*std::exchange(session.room, nullptr), *std::exchange(session.member, nullptr),
                  Presence::Inactive, nowMilliseconds);
    session.user.clear();
    SendTo(connection, ToClient::Replaced{});
  }
}

/// Returns false if the player is active in another room. If not, gives up the places that other rooms keep
/// for the player, except in a running game with a human partner. Always returns true for bots, because they
/// can be in several rooms.
bool RoomService::TryLeaveOtherRooms(const std::string& user, const Room* room,
                                     std::int64_t nowMilliseconds) {
  if (IsBot(user)) return true;
  for (const auto& [_, other] : m_rooms) {
    RoomSeat* member = other.get() == room ? nullptr : other->FindUser(user);
    if (!member) continue;
    if (member->IsActive()) return false;
    SetPresence(*other, *member, Presence::Gone, nowMilliseconds);
  }
  return true;
}

/// Finds a room by its name. In friends' dungeon rooms the level may differ, because the friends may have
/// reached different levels.
auto RoomService::FindRoom(const std::string& name) -> decltype(m_rooms)::iterator {
  const auto found = m_rooms.find(name);
  RoomName wanted = RoomName::Parse(name);
  if (found != m_rooms.end() || !wanted.isWithFriend || wanted.mode != GameMode::Dungeon) return found;
  return std::ranges::find_if(m_rooms, [&](const auto& entry) {
    wanted.dungeon.level = entry.second->game.dungeon.level;
    return wanted == entry.second->game;
  });
}

/// In a friends' dungeon room, sets the dungeon's level to the lowest that a member has asked for, and
/// renames the room accordingly.
void RoomService::UpdateDungeonLevel(Room& room, const RoomSeat& newcomer) {
  if (!room.game.isWithFriend || room.game.mode != GameMode::Dungeon) return;
  room.game.dungeon.level = (*std::ranges::min_element(room.members, {}, [](auto& member) {
                              return member->requestedLevel;
                            }))->requestedLevel;
  auto entry = m_rooms.extract(room.name);
  entry.key() = room.name = room.game.ToString();
  m_rooms.insert(std::move(entry));
  room.properties.Set(StringCache::RoomNameKey, room.name);
  Broadcast(room, ToClient::PropertiesChanged{0, 0, {{StringCache::RoomNameKey, room.name}}}, &newcomer);
}

/// Creates a room. It replaces an older room with the same name, because friends use a name again. If the
/// older room was an abandoned co-op game or dungeon, its result is saved. Also closes the creator's other
/// empty rooms, except those to which a partner may return. The other rooms of bots stay open, because bots
/// may play in several rooms at the same time.
RoomService::Room* RoomService::CreateRoom(const std::string& creator, ToServer::EnterRoom& request,
                                           std::int64_t nowMilliseconds) {
  std::erase_if(m_rooms, [&](auto& entry) {
    Room& room = *entry.second;
    if (entry.first == request.name) {
      if (auto result = room.battle.TryEndAbandonedCoop(room.emptySince, nowMilliseconds))
        SaveResult(*result);
      return true;
    }
    const bool isOver = room.creator == creator && room.HasNoActiveMembers() &&
                        !room.battle.CanPartnersReturn() && !IsBot(creator);
    if (isOver) CloseRoom(room, nowMilliseconds);
    return isOver;
  });
  Quota::Reservation memory = m_host.MakeMemoryReservation(request.name);
  if (!memory.TryReserve(kBytesPerRoom)) {
    m_host.OnMatchFailed(request.name);
    m_host.OnRoomClosed(request.name, {});
    return nullptr;
  }
  Room& room = *(m_rooms[request.name] = std::make_unique<Room>());
  room.memoryReservation = std::move(memory);
  room.name = request.name;
  room.game = RoomName::Parse(request.name);
  room.creator = creator;
  room.options = std::move(request.options);
  room.properties = std::exchange(room.options.properties, {});
  std::erase_if(room.properties.entries, [](const RoomEntry& entry) { return !CanCreateRoomWith(entry); });
  room.initialProperties = room.properties;
  room.options.maxPlayers = kMaxPlayers;  // with fewer, the creator could keep out a player matched with them
  room.options.playerTtl = std::clamp(room.options.playerTtl, 0, kMaxPlayerTtl);
  room.options.emptyRoomTtl = std::clamp(room.options.emptyRoomTtl, 0, kMaxEmptyRoomTtl);
  room.createdAtMilliseconds = nowMilliseconds;
  m_host.OnRoomCreated(room.name);
  return &room;
}

bool RoomService::Handle(Session& session, int connection, ToServer::EnterRoom& request,
                         std::int64_t nowMilliseconds) {
  if (session.user.empty() || session.room || request.name.empty() ||
      HasDuplicateName(request.options.properties))
    return false;
  const bool mayCreate = request.how == EnterMode::Create || request.how == EnterMode::JoinOrCreate;
  const auto fail = [&](RoomFailure failure) {
    SendTo(connection, ToClient::NotEntered{request.how == EnterMode::Create, failure});
    return true;
  };
  // Without a valid deck the other player couldn't begin the battle.
  if (m_host.RequiresPreparation() && mayCreate && RoomName::Parse(request.name).mode == GameMode::Mirror &&
      !HasValidMirrorDeck(request.options.properties))
    return fail(RoomFailure::Excluded);
  // Check the right to enter first, so that strangers can't find out whether a room exists.
  const std::string requestedName = request.name;
  const auto found = FindRoom(requestedName);
  if (found != m_rooms.end()) request.name = found->first;
  const bool isRejoin = request.how == EnterMode::Rejoin;
  const auto canEnter = [&] {
    return isRejoin ? found != m_rooms.end() && found->second->FindUser(session.user)
                    : m_host.CanEnter(session.user, request.name, mayCreate);
  };
  if (!m_host.TryCountEntry({m_host.GetAddress(connection), session.user}) || !canEnter())
    return fail(isRejoin ? RoomFailure::UnknownRejoiner : RoomFailure::Excluded);
  SignOutOtherSessions(session.user, connection, nowMilliseconds);
  // An abandoned room is replaced by a new one, because friends use its name again for another game or
  // attempt.
  const bool isAbandoned = mayCreate && found != m_rooms.end() && found->second->CanBeReplaced();
  const bool isNew = found == m_rooms.end() || isAbandoned;
  if (isNew && !mayCreate) return fail(RoomFailure::Missing);
  if (!isNew && request.how == EnterMode::Create) return fail(RoomFailure::NameTaken);
  if (!TryLeaveOtherRooms(session.user, isNew ? nullptr : found->second.get(), nowMilliseconds))
    return fail(RoomFailure::StillActive);

  Room* const foundOrCreated =
      isNew ? CreateRoom(session.user, request, nowMilliseconds) : found->second.get();
  if (!foundOrCreated) return fail(RoomFailure::Full);
  Room& room = *foundOrCreated;
  RoomSeat* member = room.FindUser(session.user);
  if (member && member->IsActive()) return fail(RoomFailure::StillActive);
  // Before the battle, a returning player can only enter as a new member
  if (member && !room.battle.HasBegun()) {
    SetPresence(room, *member, Presence::Gone, nowMilliseconds);
    member = nullptr;
  }
  if (isRejoin) {
    if (!member) return fail(RoomFailure::UnknownRejoiner);
    if (room.HasNoActiveMembers())
      if (auto pause = room.battle.ExcludeEmptyTime(room.emptySince, nowMilliseconds))
        room.properties.Set(StringCache::PauseKey, *std::move(pause));
    member->connection = connection;
    member->presence = Presence::Active;
    room.battle.OnMemberReturned(*member, nowMilliseconds);
  } else {
    if (member) return fail(RoomFailure::InactiveMember);
    RoomSeat* replaceable = room.preparation.AcceptsNewPlayers() ? room.FindReplaceableMember() : nullptr;
    if (replaceable && room.members.size() >= room.options.maxPlayers)
      SetPresence(room, *replaceable, Presence::Gone, nowMilliseconds);
    if (room.members.size() >= room.options.maxPlayers) return fail(RoomFailure::Full);
    if (!isNew && !room.preparation.AcceptsNewPlayers()) return fail(RoomFailure::Closed);
    member = room.members.emplace_back(new RoomSeat{room.nextActor++, session.user, connection}).get();
    member->requestedLevel = RoomName::Parse(requestedName).dungeon.level;
    UpdateDungeonLevel(room, *member);
    m_host.OnEntered(room.name, session.user);
  }
  session.room = &room;
  session.member = member;
  BeginPreparation(room, nowMilliseconds);
  OnMemberEntered(room, *member, isNew);
  return true;
}

/// Makes a member the master, who also takes over the previous master's objects and events.
void RoomService::SetMaster(Room& room, int actor) {
  for (ToClient::Instantiated& object : room.objects)
    if (object.sender == room.master) object.sender = actor;
  for (Room::Event& event : room.storedEvents)
    if (event.sender == room.master) event.sender = actor;
  room.master = actor;
  room.battle.OnMasterSwitched();
}

void RoomService::OnMemberEntered(Room& room, RoomSeat& member, bool isNew) {
  if (!room.IsActive(room.master)) SetMaster(room, member.actor);
  ToClient::Entered message{isNew,
                            member.firstObjectNumber = ++room.entryCount * kObjectNumbersPerEntry,
                            member.actor,
                            room.master,
                            room.createdAtMilliseconds,
                            room.options.maxPlayers,
                            room.preparation.AcceptsNewPlayers(),
                            {},
                            room.properties};
  for (const auto& other : room.members)
    message.members.push_back({other->actor, other->presence, other->user, other->properties});
  SendTo(member.connection, message);
  SendContent(room, member.connection);
  Broadcast(room, ToClient::PresenceChanged{member.actor, Presence::Active, member.user}, &member);
}

/// Sends the room's stored events and objects. There can be thousands, so they are joined into a few large
/// messages: the network library needs time for each one, and delays all other players meanwhile.
void RoomService::SendContent(const Room& room, int connection) {
  Bytes joined;
  const auto send = [&](const auto& message) {
    WriteRoomMessage<ToClient::Any>(message, m_sendBuffer);
    if (!joined.empty() && joined.size() + m_sendBuffer.size() > kMaxRoomMessageBytes)
      m_send(connection, std::exchange(joined, {}), Delivery::Reliable);
    joined.insert(joined.end(), m_sendBuffer.begin(), m_sendBuffer.end());
  };
  for (const Room::Event& event : room.storedEvents)
    send(ToClient::EventRaised{event.sender, event.code, event.content});
  for (const ToClient::Instantiated& object : room.objects) send(object);
  if (!joined.empty()) m_send(connection, joined, Delivery::Reliable);
}

void RoomService::SetPresence(Room& room, RoomSeat& member, Presence presence, std::int64_t nowMilliseconds) {
  if (presence == Presence::Gone && room.battle.TryReserveSeat(member)) presence = Presence::Inactive;
  if (presence == member.presence) return;
  const bool wasMaster = room.master == member.actor;
  if (member.IsActive() && !room.battle.HasBegun()) {
    if (const RoomSeat* delaying = room.preparation.FindDelayingMember())
      m_host.OnBattleDelayed(room.name, delaying->user);
    m_host.OnLeftBeforeBattle(room.name, member.user);
  }
  if (member.IsActive()) room.emptySince = nowMilliseconds;
  room.battle.OnMemberLeaving(member, presence == Presence::Gone, nowMilliseconds);
  member.presence = presence;
  member.inactiveSince = nowMilliseconds;
  Broadcast(room, ToClient::PresenceChanged{member.actor, presence, member.user});
  if (wasMaster) ReplaceMaster(room);
  if (presence == Presence::Gone)
    std::erase_if(room.members, [&](auto& other) { return other.get() == &member; });
  room.preparation.OnMemberLeft();
  EndFailedPreparation(room, nowMilliseconds);
}

// ---- The way into the battle

/// If two players are in the room now, their clients prepare the battle. Removes what the first one has
/// already written about its steps, for example with an earlier guest.
void RoomService::BeginPreparation(Room& room, std::int64_t nowMilliseconds) {
  if (!m_host.RequiresPreparation() ||
      !room.preparation.TryBegin(nowMilliseconds - m_host.GetMillisecondsSinceMatch(room.name),
                                 nowMilliseconds))
    return;
  room.properties.Remove(StringCache::MasterSceneKey);
  for (const auto& member : room.members) {
    if (!member->properties.Find(StringCache::InitLevel)) continue;
    member->properties.Remove(StringCache::InitLevel);
    Broadcast(room, ToClient::PropertiesChanged{0, member->actor, {{StringCache::InitLevel, {}}}});
  }
}

/// Sends the players away if their battle can't begin. The owner of a friends' room stays and waits for the
/// next guest, unless their game is already loading the battle.
void RoomService::EndFailedPreparation(Room& room, std::int64_t nowMilliseconds) {
  if (!room.preparation.HasFailed(nowMilliseconds)) return;
  if (room.AreBothActive() && !room.preparation.FindDelayingMember()) m_host.OnMatchFailed(room.name);
  const bool keepsOwner = room.game.isWithFriend && !room.preparation.IsLoading();
  std::vector<int> connections;
  for (const auto& member : room.members)
    if (member->IsActive() && !(keepsOwner && member->user == room.creator))
      connections.push_back(member->connection);
  ToServer::LeaveRoom leave;
  for (const int connection : connections)
    Handle(m_sessions.at(connection), connection, leave, nowMilliseconds);
}

void RoomService::StartBattle(Room& room, std::int64_t nowMilliseconds) {
  room.battle.Begin(nowMilliseconds);
  m_host.OnBattleStarted(room.name, room.battle.GetUsers());
  room.battle.RecordTickets([&](const std::string& user) { return m_host.HasTicket(user, room.game); });
  room.properties.Set(StringCache::BattleStartedKey, true);
  Broadcast(room, ToClient::PropertiesChanged{0, 0, {{StringCache::BattleStartedKey, true}}});
}

void RoomService::ApplyUpdate(Room& room, const RoomUpdate& update) {
  if (update.replacesMaster) ReplaceMaster(room);
  for (const auto& [actor, entry] : update.properties) {
    RoomSeat* member = room.FindActor(actor);
    (member ? member->properties : room.properties).Set(entry.key, entry.value);
    Broadcast(room, ToClient::PropertiesChanged{0, actor, {entry}});
  }
}

/// Makes the active member with the next higher actor number the master. If there is none, the first active
/// member becomes the master.
void RoomService::ReplaceMaster(Room& room) {
  const RoomSeat* next = nullptr;
  for (const auto& member : room.members) {
    if (!member->IsActive()) continue;
    if (!next) next = member.get();
    if (member->actor > room.master) {
      next = member.get();
      break;
    }
  }
  if (!next) return;  // the next player who enters becomes the master
  SetMaster(room, next->actor);
  Broadcast(room, ToClient::MasterChanged{next->actor});
}

bool RoomService::Handle(Session& session, int connection, ToServer::LeaveRoom&,
                         std::int64_t nowMilliseconds) {
  if (!session.room) return false;
  Room& room = *std::exchange(session.room, nullptr);
  session.outsideRoomSince = nowMilliseconds;
  SetPresence(room, *std::exchange(session.member, nullptr), Presence::Gone, nowMilliseconds);
  SendTo(connection, ToClient::Left{});
  return true;
}

}  // namespace Viza
