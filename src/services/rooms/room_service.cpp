#include <algorithm>

#include "engine/log.h"
#include "rules/battles/string_cache.h"
#include "services/rooms/service_room.h"

namespace Viza {

static constexpr std::int64_t kExpiryInterval = 1'000;
static constexpr std::int64_t kReportInterval = 60'000;
static constexpr std::int32_t kLongestPlayerTtl = 3'600'000;
static constexpr std::int32_t kLongestEmptyRoomTtl = 300'000;
static constexpr std::uint8_t kMostPlayers = 8;
static constexpr std::int64_t kLongestWay = 20'000;        // into the battle: one of the two loads it slowly
static constexpr std::int64_t kBytesOfRoom = 256 * 1'024;  // with the tables of two players
static constexpr std::uint32_t kObjectsOfOneEntry = 1 << 20;  // numbers are never given twice

RoomService::RoomService(RoomServiceHost host, Send send)
    : m_host(std::move(host)), m_send(std::move(send)), m_chat(m_host.isUser, HostChat(), m_send) {}
RoomService::~RoomService() = default;

ChatHost RoomService::HostChat() const {
  ChatHost host = m_host.chat;
  host.addressOf = m_host.addressOf;
  host.isInRoom = [this](const std::string& user) {
    return std::ranges::any_of(m_rooms, [&](const auto& entry) {
      const Member* member = entry.second->FindUser(user);
      return member && member->presence == Presence::Active;
    });
  };
  return host;
}

void RoomService::Receive(int connection, std::span<const std::uint8_t> message, std::int64_t now) {
  if (!message.empty() && message.front() == kChatMark) return m_chat.Receive(connection, message.subspan(1));
  Ask::Any ask;
  const bool isGood = message.size() <= kLongestRoomMessage && ReadRoomMessage(message, ask);
  Session& session = m_sessions[connection];
  session.heardAt = now;
  m_heard = message.size();
  if (!isGood || !std::visit([&](auto& item) { return On(session, connection, item, now); }, ask))
    CountDropped("it made no sense");
}

void RoomService::CountDropped(std::string_view what) {
  if (m_dropped++ == 0) LogWarning("A room message was dropped: " + std::string(what));
}

void RoomService::Lost(int connection, std::int64_t now) {
  m_chat.Lost(connection);
  const auto session = m_sessions.extract(connection);
  if (session && session.mapped().room)
    TurnAway(*session.mapped().room, *session.mapped().member, Presence::Inactive, now);
}

void RoomService::Step(std::int64_t now) {
  if (now < m_nextExpiry) return;
  const std::int64_t asleep = now - std::exchange(m_nextExpiry, now + kExpiryInterval);
  if (now >= m_nextReport) {
    m_nextReport = now + kReportInterval;
    if (m_dropped > 1) LogWarning(std::to_string(m_dropped) + " room messages were dropped in a minute");
    m_dropped = 0;
  }
  std::erase_if(m_unsaved, [this](const auto& end) { return Save(*end); });
  for (auto at = m_rooms.begin(); at != m_rooms.end();) {
    Room& room = *at->second;
    EndInVain(room, now);
    room.watch.LeaveOut(asleep);
    RelieveMaster(room, now);
    for (std::size_t i = room.members.size(); i-- > 0;) {
      Member& member = *room.members[i];
      if (member.presence == Presence::Inactive && now - member.lostAt >= room.options.playerTtl)
        TurnAway(room, member, Presence::Gone, now);
    }
    const bool isOver = room.IsEmpty() && now - room.emptySince >= room.options.emptyRoomTtl;
    if (isOver) Close(room);
    at = isOver ? m_rooms.erase(at) : std::next(at);
  }
}

void RoomService::Close(const Room& room) {
  std::vector<std::string> users;
  if (!room.end->isCounted && room.end->unsaved.empty())
    for (const RoomPlayer& player : room.players) users.push_back(player.user);
  m_host.roomIsGone(room.name, users);
}

std::string RoomService::RoomKeptFor(const std::string& user) const {
  std::string last;
  std::int64_t lostAt = -1;
  for (const auto& [name, room] : m_rooms) {
    const Member* member = room->FindUser(user);
    if (!room->HasBegun() || !member || member->presence != Presence::Inactive || member->lostAt < lostAt)
      continue;
    last = name;
    lostAt = member->lostAt;
  }
  return last;
}

void RoomService::Push(const std::string& user, const News::Pushed& message) {
  for (const auto& [connection, session] : m_sessions)
    if (session.user == user) Tell(connection, message);
}

// ---- Connections

bool RoomService::On(Session& session, int connection, Ask::Hello& ask, std::int64_t now) {
  if (!session.user.empty()) return false;
  if (ask.user.empty() || !m_host.isUser(ask.user, ask.token)) {
    Tell(connection, News::Refused{});
    return true;
  }
  session.user = std::move(ask.user);
  GiveWay(session.user, connection, now);
  Tell(connection, News::Welcome{m_host.regions});
  return true;
}

bool RoomService::On(Session&, int connection, Ask::Ping& ask, std::int64_t now) {
  Tell(connection, News::Pong{ask.sentAt, now}, Delivery::Latest);
  return true;
}

// ---- Entering and leaving

/// A person plays with one program, the newest: another window, or the one after a crash, which is quicker
/// than the end of the old connection. Bots share their accounts. In a room each speaks several times a
/// second, so only a silent one gives way.
void RoomService::GiveWay(const std::string& user, int newest, std::int64_t now) {
  constexpr std::int64_t kSilence = 1'500;
  const bool isShared = m_host.isBot(user);
  for (auto& [connection, session] : m_sessions) {
    if (session.user != user || connection == newest) continue;
    if (isShared && (!session.room || now - session.heardAt < kSilence)) continue;
    if (session.room)
      TurnAway(*std::exchange(session.room, nullptr), *std::exchange(session.member, nullptr),
               Presence::Inactive, now);
    session.user.clear();
    Tell(connection, News::Replaced{});
  }
}

/// A person plays one battle at a time: who begins another gives up the place that is kept in the last.
bool RoomService::IsFreeFor(const std::string& user, const Room* room, std::int64_t now) {
  if (m_host.isBot(user)) return true;
  for (const auto& [_, other] : m_rooms) {
    Member* member = other.get() == room ? nullptr : other->FindUser(user);
    if (!member) continue;
    if (member->presence == Presence::Active) return false;
    TurnAway(*other, *member, Presence::Gone, now);
  }
  return true;
}

/// The creator's earlier rooms go when nobody is in them.
RoomService::Room* RoomService::MakeRoom(const std::string& creator, Ask::Enter& ask, std::int64_t now) {
  std::erase_if(m_rooms, [&](auto& entry) {
    const bool isOver = entry.second->creator == creator && entry.second->IsEmpty() && !m_host.isBot(creator);
    if (isOver && entry.first != ask.name) Close(*entry.second);
    return isOver;
  });
  Stock::Share memory = m_host.memoryFor(ask.name);
  if (!memory.Take(kBytesOfRoom)) return nullptr;
  Room& room = *(m_rooms[ask.name] = std::make_unique<Room>());
  room.memory = std::move(memory);
  room.name = ask.name;
  room.creator = creator;
  room.options = std::move(ask.options);
  room.options.properties.Remove(kBegun);  // whatever he says
  room.begunWith = room.options.properties;
  room.size = m_heard;
  room.options.maxPlayers = std::clamp<std::uint8_t>(room.options.maxPlayers, 1, kMostPlayers);
  room.options.playerTtl = std::clamp(room.options.playerTtl, 0, kLongestPlayerTtl);
  room.options.emptyRoomTtl = std::clamp(room.options.emptyRoomTtl, 0, kLongestEmptyRoomTtl);
  room.startedAt = now;
  return &room;
}

bool RoomService::On(Session& session, int connection, Ask::Enter& ask, std::int64_t now) {
  if (session.user.empty() || session.room || ask.name.empty() || HasNameTwice(ask.options.properties))
    return false;
  const auto fail = [&](RoomFailure failure) {
    Tell(connection, News::NotEntered{ask.how == Entering::Create, failure});
    return true;
  };
  // Asked first: whether a room is there is nothing for strangers.
  const auto found = m_rooms.find(ask.name);
  const bool comesBack = ask.how == Entering::Rejoin;
  const auto isSent = [&] {
    return comesBack ? found != m_rooms.end() && found->second->FindUser(session.user)
                     : m_host.mayEnter(session.user, ask.name);
  };
  if (!m_host.mayKnock({m_host.addressOf(connection), session.user}) || !isSent())
    return fail(comesBack ? RoomFailure::UnknownRejoiner : RoomFailure::Excluded);
  GiveWay(session.user, connection, now);
  const bool mayMake = ask.how == Entering::Create || ask.how == Entering::JoinOrCreate;
  // Friends get the same name again, for another game or another try.
  const bool isOver = mayMake && found != m_rooms.end() && found->second->IsFree();
  const bool isNew = found == m_rooms.end() || isOver;
  if (isNew && !mayMake) return fail(RoomFailure::Missing);
  if (!isNew && ask.how == Entering::Create) return fail(RoomFailure::NameTaken);
  if (!IsFreeFor(session.user, isNew ? nullptr : found->second.get(), now))
    return fail(RoomFailure::StillActive);

  Room* const made = isNew ? MakeRoom(session.user, ask, now) : found->second.get();
  if (!made) return fail(RoomFailure::Full);
  Room& room = *made;
  Member* member = room.FindUser(session.user);
  if (member && member->presence == Presence::Active) return fail(RoomFailure::StillActive);
  if (member && !room.HasBegun()) {  // whoever comes again before the battle comes anew
    TurnAway(room, *member, Presence::Gone, now);
    member = nullptr;
  }
  if (comesBack) {
    if (!member) return fail(RoomFailure::UnknownRejoiner);
    if (room.IsEmpty()) LeaveOutAbsence(room, now);
    member->connection = connection;
    member->presence = Presence::Active;
    member->hasLeft = false;
    member->playsSince = now;
  } else {
    if (member) return fail(RoomFailure::InactiveMember);
    Member* lost = room.TakesNewcomers() ? room.FindReplaceable() : nullptr;
    if (lost && room.members.size() >= room.options.maxPlayers) TurnAway(room, *lost, Presence::Gone, now);
    if (room.members.size() >= room.options.maxPlayers) return fail(RoomFailure::Full);
    if (!isNew && !room.TakesNewcomers()) return fail(RoomFailure::Closed);
    member = room.members.emplace_back(new Member{room.nextActor++, session.user, connection, now}).get();
  }
  session.room = &room;
  session.member = member;
  Welcome(room, *member, isNew);
  return true;
}

/// While nobody was there the battle stood still: its clock leaves that time out, as it does with a pause.
void RoomService::LeaveOutAbsence(Room& room, std::int64_t now) {
  room.watch.LeaveOut(now - room.emptySince);
  const int clock = room.ClockAt(now);
  const auto pause = room.options.properties.Get<RoomTable>(StringCache::PauseKey);
  int last = pause.Get<int>("psst");
  if (!pause.Get<bool>("value")) {
    last = 0;
    for (const auto& member : room.members)
      last = std::max(last, member->properties.Get<RoomTable>(StringCache::Ping).Get<int>("stt"));
  }
  if (!room.HasBegun() || last <= 0 || last > clock) return;
  const int total = std::clamp(pause.Get<int>("pt"), 0, last) + clock - last;
  room.options.properties.Set(StringCache::PauseKey,
                              RoomTable{{"value", false}, {"rs", 1}, {"psst", last}, {"pt", total}});
}

/// What lies in the room was made at a master's word, and stays so.
void RoomService::MakeMaster(Room& room, int actor) {
  for (News::Instantiated& object : room.objects)
    if (object.sender == room.master) object.sender = actor;
  for (Room::Event& event : room.kept)
    if (event.sender == room.master) event.sender = actor;
  room.master = actor;
  room.mayPause = true;
}

void RoomService::Welcome(Room& room, Member& member, bool isNew) {
  if (!room.IsActive(room.master)) MakeMaster(room, member.actor);
  News::Entered news{isNew,
                     ++room.entries * kObjectsOfOneEntry,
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
  for (const News::Instantiated& object : room.objects) Tell(member.connection, object);
  TellAll(room, News::PresenceChanged{member.actor, Presence::Active, member.user}, &member);
}

/// Whoever leaves his partner for good is only away: his towers stay, and the game goes on with one.
static bool GoesOnWithPartner(const auto& room, const auto& member, const auto& isBot) {
  const auto isPartner = [&](const auto& other) { return other.get() != &member && !isBot(other->user); };
  return room.HasBegun() && !room.options.properties.Find(StringCache::ResultKey) &&
         GameModeHelper::IsCoopLike(GameModeHelper::GetGameModeFromRoomName(room.name)) &&
         std::ranges::any_of(room.members, isPartner);
}

void RoomService::TurnAway(Room& room, Member& member, Presence presence, std::int64_t now) {
  if (presence == Presence::Gone && GoesOnWithPartner(room, member, m_host.isBot)) {
    member.hasLeft = true;
    presence = Presence::Inactive;
  }
  if (presence == member.presence) return;
  const bool wasMaster = room.master == member.actor;
  if (member.presence == Presence::Active) room.emptySince = now;
  NotePlayer(room, member, now);
  member.presence = presence;
  member.lostAt = now;
  TellAll(room, News::PresenceChanged{member.actor, presence, member.user});
  if (wasMaster) PassMasterOn(room);
  if (presence == Presence::Gone)
    std::erase_if(room.members, [&](auto& other) { return other.get() == &member; });
  EndInVain(room, now);
}

/// Both have been there for long, the battle hasn't begun, and one is behind the other in what he has told.
void RoomService::NoteWhoKeepsWaiting(const Room& room, std::int64_t now) const {
  constexpr std::int64_t kLong = 10'000;
  const auto isThere = [now](const auto& member) {
    return member->presence == Presence::Active && now - member->cameAt >= kLong;
  };
  if (room.HasBegun() || room.members.size() < kFewestPlayers || !std::ranges::all_of(room.members, isThere))
    return;
  const auto steps = [](const auto& member) {
    return member->properties.template Get<int>("initLevel") + member->properties.template Get<int>("ready");
  };
  const auto [last, first] = std::ranges::minmax_element(room.members, {}, steps);
  if (steps(*last) < steps(*first)) m_host.keepsWaiting(room.name, (*last)->user);
}

/// When one has vanished on the way into the battle, or doesn't arrive, it ends for the other too.
void RoomService::EndInVain(Room& room, std::int64_t now) {
  const auto isThere = [](const auto& member) { return member->presence == Presence::Active; };
  const auto first = std::ranges::find_if(room.members, isThere);
  if (room.HasBegun() || room.leadsAwayAt == 0 || first == room.members.end()) return;
  const bool areAllThere =
      room.members.size() >= kFewestPlayers && std::ranges::all_of(room.members, isThere);
  if (areAllThere && now - room.leadsAwayAt < kLongestWay) return;
  const int connection = (*first)->connection;
  Ask::Leave leave;
  On(m_sessions.at(connection), connection, leave, now);  // and then the next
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
  MakeMaster(room, next->actor);
  TellAll(room, News::MasterChanged{next->actor});
}

/// He is connected, and yet the battle stands still: so his program holds it up, and no line does. He doesn't
/// lead it any more, and the room remembers it. Of a long fight it doesn't: that may be one.
void RoomService::RelieveMaster(Room& room, std::int64_t now) {
  const bool isOver = room.options.properties.Find(StringCache::ResultKey) != nullptr;
  const auto isThere = [](const auto& member) { return member->presence == Presence::Active; };
  if (!room.HasBegun() || isOver || std::ranges::count_if(room.members, isThere) < 2) return;
  room.watch.Judge(room.master, now);
  const bool standsStill = room.watch.StandsStill(now);
  if (!standsStill && !room.watch.TakesLong(now)) return;
  Member& master = *room.FindActor(room.master);
  PassMasterOn(room);
  if (!standsStill || !room.watch.IsOwnPhase()) return;
  const RoomEntry heldUp{StringCache::HeldUp, 1};
  master.properties.Set(heldUp.key, heldUp.value);
  TellAll(room, News::Changed{0, master.actor, {heldUp}});
}

bool RoomService::On(Session& session, int connection, Ask::Leave&, std::int64_t now) {
  if (!session.room) return false;
  Room& room = *std::exchange(session.room, nullptr);
  NoteWhoKeepsWaiting(room, now);
  TurnAway(room, *std::exchange(session.member, nullptr), Presence::Gone, now);
  Tell(connection, News::Left{});
  return true;
}

}  // namespace Viza
