#include "services/rooms/room_service.h"

#include <algorithm>

#include "engine/log.h"

namespace Viza {

static constexpr std::int64_t kExpiryInterval = 1'000;
static constexpr std::size_t kMostKeptEvents = 1'024;
static constexpr std::int32_t kLongestPlayerTtl = 3'600'000;
static constexpr std::int32_t kLongestEmptyRoomTtl = 300'000;
static constexpr std::uint8_t kMostPlayers = 8;
static constexpr std::string_view kMirrorDeck = "gmi";  // the deck that both sides of a mirror game play
static constexpr std::string_view kResult = "result";

struct RoomService::Member {
  int actor;
  std::string user;
  int connection;
  Presence presence = Presence::Active;
  std::int64_t lostAt = 0;
  RoomTable properties{};
};

struct RoomService::Room {
  struct Event {
    int sender;
    std::uint8_t code;
    RoomTable content;
  };

  std::string name;
  RoomOptions options;
  std::int64_t startedAt = 0, emptySince = 0;
  int nextActor = 1, master = 0;
  std::vector<std::unique_ptr<Member>> members;  // by actor number
  std::vector<std::string> players;              // the members at the last time that one came anew
  std::vector<Event> kept;

  template <class T, T Member::* kField>
  Member* Find(const T& wanted) const {
    for (const auto& member : members)
      if ((*member).*kField == wanted) return member.get();
    return nullptr;
  }
  Member* FindActor(int actor) const { return Find<int, &Member::actor>(actor); }
  Member* FindUser(const std::string& user) const { return Find<std::string, &Member::user>(user); }
  bool IsActive(int actor) const {
    const Member* member = FindActor(actor);
    return member && member->presence == Presence::Active;
  }
  bool IsEmpty() const {
    return std::ranges::none_of(members, [](auto& member) { return member->presence == Presence::Active; });
  }
};

RoomService::RoomService(RoomServiceHost host, Send send)
    : m_host(std::move(host)), m_send(std::move(send)) {}
RoomService::~RoomService() = default;

template <class Kind>
void RoomService::Tell(int connection, const Kind& news) {
  WriteRoomMessage<News::Any>(news, m_out);
  m_send(connection, m_out);
}

template <class Kind>
void RoomService::TellAll(const Room& room, const Kind& news, const Member* except) {
  WriteRoomMessage<News::Any>(news, m_out);
  for (const auto& member : room.members)
    if (member->presence == Presence::Active && member.get() != except) m_send(member->connection, m_out);
}

void RoomService::Receive(int connection, std::span<const std::uint8_t> message, std::int64_t now) {
  Ask::Any ask;
  const bool isGood = message.size() <= kLongestRoomMessage && ReadRoomMessage(message, ask);
  Session& session = m_sessions[connection];
  if (!isGood || !std::visit([&](auto& item) { return On(session, connection, item, now); }, ask))
    LogWarning("A room message was dropped");
}

void RoomService::Lost(int connection, std::int64_t now) {
  const auto session = m_sessions.extract(connection);
  if (session && session.mapped().room)
    TurnAway(*session.mapped().room, *session.mapped().member, Presence::Inactive, now);
}

void RoomService::Step(std::int64_t now) {
  if (now < m_nextExpiry) return;
  m_nextExpiry = now + kExpiryInterval;
  for (auto at = m_rooms.begin(); at != m_rooms.end();) {
    Room& room = *at->second;
    for (std::size_t i = room.members.size(); i-- > 0;) {
      Member& member = *room.members[i];
      if (member.presence == Presence::Inactive && now - member.lostAt >= room.options.playerTtl)
        TurnAway(room, member, Presence::Gone, now);
    }
    const bool isOver = room.IsEmpty() && now - room.emptySince >= room.options.emptyRoomTtl;
    at = isOver ? m_rooms.erase(at) : std::next(at);
  }
}

// ---- Connections

bool RoomService::On(Session& session, int connection, Ask::Hello& ask, std::int64_t) {
  if (!session.user.empty()) return false;
  if (ask.user.empty() || !m_host.isUser(ask.user, ask.token)) {
    Tell(connection, News::Refused{});
    return true;
  }
  session.user = std::move(ask.user);
  Tell(connection, News::Welcome{m_host.regions});
  return true;
}

bool RoomService::On(Session&, int connection, Ask::Ping& ask, std::int64_t now) {
  Tell(connection, News::Pong{ask.sentAt, now});
  return true;
}

// ---- Entering and leaving

RoomService::Room& RoomService::MakeRoom(Ask::Enter& ask, std::int64_t now) {
  Room& room = *(m_rooms[ask.name] = std::make_unique<Room>());
  room.name = ask.name;
  room.options = std::move(ask.options);
  room.options.maxPlayers = std::clamp<std::uint8_t>(room.options.maxPlayers, 1, kMostPlayers);
  room.options.playerTtl = std::clamp(room.options.playerTtl, 0, kLongestPlayerTtl);
  room.options.emptyRoomTtl = std::clamp(room.options.emptyRoomTtl, 0, kLongestEmptyRoomTtl);
  room.startedAt = now;
  return room;
}

bool RoomService::On(Session& session, int connection, Ask::Enter& ask, std::int64_t now) {
  if (session.user.empty() || session.room || ask.name.empty()) return false;
  const auto fail = [&](RoomFailure failure) {
    Tell(connection, News::NotEntered{ask.how == Entering::Create, failure});
    return true;
  };
  const auto found = m_rooms.find(ask.name);
  const bool isNew = found == m_rooms.end();
  if (isNew && (ask.how == Entering::Join || ask.how == Entering::Rejoin)) return fail(RoomFailure::Missing);
  if (!isNew && ask.how == Entering::Create) return fail(RoomFailure::NameTaken);
  if (isNew && m_host.mayOpen && !m_host.mayOpen(session.user, ask.name)) return fail(RoomFailure::Excluded);

  Room& room = isNew ? MakeRoom(ask, now) : *found->second;
  Member* member = room.FindUser(session.user);
  if (member && member->presence == Presence::Active) return fail(RoomFailure::StillActive);
  if (ask.how == Entering::Rejoin) {
    if (!member) return fail(RoomFailure::UnknownRejoiner);
    member->connection = connection;
    member->presence = Presence::Active;
  } else {
    if (member) return fail(RoomFailure::InactiveMember);
    if (!isNew && !room.options.isOpen) return fail(RoomFailure::Closed);
    if (room.members.size() >= room.options.maxPlayers) return fail(RoomFailure::Full);
    member = room.members.emplace_back(new Member{room.nextActor++, session.user, connection}).get();
    room.players.clear();
    for (const auto& player : room.members) room.players.push_back(player->user);
  }
  session.room = &room;
  session.member = member;
  Welcome(room, *member, isNew);
  return true;
}

void RoomService::Welcome(Room& room, Member& member, bool isNew) {
  if (!room.IsActive(room.master)) room.master = member.actor;
  News::Entered news{isNew,
                     member.actor,
                     room.master,
                     room.startedAt,
                     room.options.maxPlayers,
                     room.options.isOpen,
                     {},
                     room.options.properties};
  for (const auto& other : room.members)
    news.members.push_back({other->actor, other->presence, other->user, other->properties});
  Tell(member.connection, news);
  for (const Room::Event& event : room.kept)
    Tell(member.connection, News::Raised{event.sender, event.code, event.content});
  TellAll(room, News::PresenceChanged{member.actor, Presence::Active, member.user}, &member);
}

void RoomService::TurnAway(Room& room, Member& member, Presence presence, std::int64_t now) {
  const bool wasMaster = room.master == member.actor;
  if (member.presence == Presence::Active) room.emptySince = now;
  member.presence = presence;
  member.lostAt = now;
  TellAll(room, News::PresenceChanged{member.actor, presence, member.user});
  if (wasMaster) PassMasterOn(room);
  if (presence == Presence::Gone)
    std::erase_if(room.members, [&](auto& other) { return other.get() == &member; });
}

/// The next active member by actor number, round in a circle.
void RoomService::PassMasterOn(Room& room) {
  const Member* next = nullptr;
  for (const auto& member : room.members) {
    if (member->presence != Presence::Active) continue;
    if (!next) next = member.get();
    if (member->actor > room.master) {
      next = member.get();
      break;
    }
  }
  if (!next) return;  // whoever comes back first
  room.master = next->actor;
  TellAll(room, News::MasterChanged{next->actor});
}

bool RoomService::On(Session& session, int connection, Ask::Leave&, std::int64_t now) {
  if (!session.room) return false;
  Room& room = *std::exchange(session.room, nullptr);
  TurnAway(room, *std::exchange(session.member, nullptr), Presence::Gone, now);
  Tell(connection, News::Left{});
  return true;
}

// ---- Inside a room

static bool CanTake(const RoomTable& table, const RoomTable& change) {
  if (table.entries.size() + change.entries.size() <= kLongestRoomList) return true;
  const auto isNew = [&](const RoomEntry& entry) { return !entry.value.IsNull() && !table.Find(entry.key); };
  return table.entries.size() + static_cast<std::size_t>(std::ranges::count_if(change.entries, isNew)) <=
         kLongestRoomList;
}

static void Merge(RoomTable& table, const RoomTable& change) {
  for (const RoomEntry& entry : change.entries) {
    if (entry.value.IsNull()) {
      table.Remove(entry.key);
    } else {
      table.Set(entry.key, entry.value);
    }
  }
}

/// Both players write both players' properties: the master keeps the score of both sides. Only the mirror
/// deck is its creator's own. What is taken out is returned with the value that holds.
RoomTable RoomService::TakeOutForbidden(const Room& room, const Member& writer, Ask::Write& ask) const {
  constexpr int kCreator = 1;
  RoomTable holds;
  if (ask.target != 0 || writer.actor == kCreator) return holds;
  std::erase_if(ask.change.entries, [&](const RoomEntry& entry) {
    if (entry.key != kMirrorDeck || (entry.value.IsNull() && room.master == writer.actor)) return false;
    const RoomValue* value = room.options.properties.Find(entry.key);
    holds.entries.push_back({entry.key, value ? *value : RoomValue()});
    return true;
  });
  return holds;
}

bool RoomService::On(Session& session, int connection, Ask::Write& ask, std::int64_t now) {
  if (!session.room) return false;
  Room& room = *session.room;
  Member* target = room.FindActor(ask.target);
  if (ask.target != 0 && !target) return false;
  RoomTable& table = target ? target->properties : room.options.properties;
  // The writer waits for its write to come back, so it must hear of what was refused too.
  if (const RoomTable holds = TakeOutForbidden(room, *session.member, ask); !holds.entries.empty())
    Tell(connection, News::Changed{session.member->actor, ask.target, holds});
  if (target && m_host.correct)
    m_host.correct(target->user, room.options.properties, target->properties, ask.change);
  if (ask.change.entries.empty()) return true;
  if (!CanTake(table, ask.change)) {
    for (RoomEntry& entry : ask.change.entries) {
      const RoomValue* value = table.Find(entry.key);
      entry.value = value ? *value : RoomValue();
    }
    Tell(connection, News::Changed{session.member->actor, ask.target, std::move(ask.change)});
    return false;
  }
  Merge(table, ask.change);
  if (const RoomValue* result = ask.change.Find(kResult);
      ask.forward && !target && result && m_host.resultWritten) {
    if (const auto* values = result->As<RoomTable>())
      m_host.resultWritten({room.name, room.players, now - room.startedAt, *values});
  }
  TellAll(room, News::Changed{session.member->actor, ask.target, std::move(ask.change)});
  return true;
}

static bool HoldsAllOf(const RoomTable& content, const RoomTable& part) {
  return std::ranges::all_of(part.entries, [&](const RoomEntry& entry) {
    const RoomValue* value = content.Find(entry.key);
    return value && *value == entry.value;
  });
}

bool RoomService::On(Session& session, int, Ask::Raise& ask, std::int64_t) {
  if (!session.room) return false;
  Room& room = *session.room;
  if (ask.keeping == Keeping::TakeBack) {
    std::erase_if(room.kept, [&](const Room::Event& event) {
      return event.code == ask.code && HoldsAllOf(event.content, ask.content);
    });
    return true;
  }
  if (ask.keeping == Keeping::Keep) {
    if (room.kept.size() >= kMostKeptEvents) return false;
    room.kept.push_back({session.member->actor, ask.code, ask.content});
  }
  TellAll(room, News::Raised{session.member->actor, ask.code, std::move(ask.content)});
  return true;
}

bool RoomService::On(Session& session, int, Ask::GiveMaster& ask, std::int64_t) {
  if (!session.room || session.room->master != session.member->actor) return false;
  if (!session.room->IsActive(ask.actor)) return false;
  session.room->master = ask.actor;
  TellAll(*session.room, News::MasterChanged{ask.actor});
  return true;
}

bool RoomService::On(Session& session, int, Ask::SetOpen& ask, std::int64_t) {
  if (!session.room) return false;
  session.room->options.isOpen = ask.isOpen;
  TellAll(*session.room, News::OpenChanged{ask.isOpen});
  return true;
}

}  // namespace Viza
