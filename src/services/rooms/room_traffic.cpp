// What members do to their room and tell each other in it.
#include <algorithm>

#include "engine/json.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/game_state_info.h"
#include "rules/battles/standstill.h"
#include "rules/battles/string_cache.h"
#include "services/rooms/property_rights.h"
#include "services/rooms/service_room.h"

namespace Viza {

static constexpr std::size_t kMostKeptEvents = 1'024;
static constexpr std::string_view kResult = StringCache::ResultKey;

/// Everybody who comes in is told all of it in one message, and others keep it in memory.
static constexpr std::size_t kLargestTable = 24 * 1'024;
static constexpr std::size_t kMostKeptBytes = 512 * 1'024;

bool HasNameTwice(const RoomTable& table) {
  std::vector<std::string_view> names;
  for (const RoomEntry& entry : table.entries) names.push_back(entry.key);
  std::ranges::sort(names);
  return std::ranges::adjacent_find(names) != names.end();
}

static std::size_t SizeOf(const RoomTable& table) {
  Bytes bytes;
  RoomWriter(bytes).Put(table);
  return bytes.size();
}

/// `size` is the table's when all that has been written had been added; only when that is too much it is
/// reckoned anew.
static bool CanTake(const RoomTable& table, const RoomTable& change, std::size_t more, std::size_t& size) {
  if (size + more > kLargestTable) size = SizeOf(table);
  if (size + more > kLargestTable) return false;
  size += more;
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

/// The guest of a duel can only tell that he gives up, or that the other holds it up. Whoever believed more
/// would leave, and lose by that.
static bool IsFalseClaim(const std::string& room, const PropertyWriter& writer, const RoomValue& result,
                         const auto& mayHaveLost) {
  if (writer.isMaster || GameModeHelper::IsCoopLike(GameModeHelper::GetGameModeFromRoomName(room)))
    return false;
  const auto* told = result.As<RoomTable>();
  return !told || !mayHaveLost(told->Get<std::string>("loser"));
}

/// Everybody tells of pauses, and the clocks go by that, above all of those who come back. But a battle rests
/// only when its master changes, and no longer than since then: what else is told changes nothing.
void RoomService::Room::CheckPause(RoomTable& change, std::int64_t now) {
  constexpr std::int64_t kTolerance = 1'000, kLongestWay = 5'000;
  if (!HasBegun() || !change.Find(StringCache::PauseKey)) return;
  const auto last = options.properties.Get<RoomTable>(StringCache::PauseKey),
             told = change.Get<RoomTable>(StringCache::PauseKey);
  const auto since = [&](const RoomTable& pause) {
    return std::int64_t{ClockAt(now)} - pause.Get<int>("psst");
  };
  const std::int64_t longer = std::int64_t{told.Get<int>("pt")} - last.Get<int>("pt");
  const bool wasPaused = last.Get<bool>("value"), mayBegin = std::exchange(mayPause, false);
  const bool isNews = told.Get<bool>("value") != wasPaused && longer >= -kTolerance;
  const bool isTrue = wasPaused ? longer <= since(last) + kTolerance
                                : mayBegin && longer <= kTolerance && std::abs(since(told)) <= kLongestWay;
  change.Set(StringCache::PauseKey, isNews && isTrue ? told : last);
}

/// Takes out of a change what the writer may not write, and returns it with the values that hold. The first
/// result that counts stands: when both give up, who did so first has lost.
RoomTable RoomService::TakeOutForbidden(const Room& room, const Member& writer, Ask::Write& ask,
                                        const RoomTable& table) {
  PropertyWriter role{.isMaster = room.master == writer.actor, .isOwner = ask.target == writer.actor};
  const auto mayHaveLost = [&](const std::string& user) {
    const Member* member = room.FindUser(user);
    return member && (member == &writer || member->properties.Find(StringCache::HeldUp));
  };
  RoomTable holds;
  std::erase_if(ask.change.entries, [&](const RoomEntry& entry) {
    const RoomValue* value = table.Find(entry.key);
    role.isInBattle = room.HasBegun() && value;
    const bool isResult = ask.target == 0 && entry.key == kResult && !entry.value.IsNull();
    const bool isLateOrEarly = isResult && (room.end->isCounted || !room.HasBegun());
    const bool isFalseClaim = isResult && IsFalseClaim(room.name, role, entry.value, mayHaveLost);
    const bool mayWrite =
        !isFalseClaim && (ask.target == 0 ? MayWriteOfRoom(entry, role) : MayWriteOfMember(entry, role));
    if (mayWrite && !isLateOrEarly) return false;
    if (!mayWrite && holds.entries.empty()) CountDropped(WriteJson(entry.key) + " was not his to write");
    holds.entries.push_back({entry.key, value ? *value : RoomValue()});
    return true;
  });
  return holds;
}

bool RoomService::On(Session& session, int connection, Ask::Write& ask, std::int64_t now) {
  if (!session.room) return false;
  Room& room = *session.room;
  Member* target = room.FindActor(ask.target);
  if ((ask.target != 0 && !target) || HasNameTwice(ask.change)) return false;
  RoomTable& table = target ? target->properties : room.options.properties;
  if (!target) room.CheckPause(ask.change, now);
  // The writer waits for its write to come back, so it must hear of what was refused too.
  if (const RoomTable holds = TakeOutForbidden(room, *session.member, ask, table); !holds.entries.empty())
    Tell(connection, News::Changed{session.member->actor, ask.target, holds});
  if (target && m_host.correct)
    m_host.correct(target->user, room.name, room.begunWith, target->properties, ask.change);
  if (ask.change.entries.empty()) return true;
  if (!CanTake(table, ask.change, m_heard, target ? target->size : room.size)) {
    for (RoomEntry& entry : ask.change.entries) {
      const RoomValue* value = table.Find(entry.key);
      entry.value = value ? *value : RoomValue();
    }
    Tell(connection, News::Changed{session.member->actor, ask.target, std::move(ask.change)});
    return false;
  }
  Merge(table, ask.change);
  if (!target && ask.change.Find(kMasterScene)) room.leadsAwayAt = now;
  if (target && ask.change.Get<int>(StringCache::HP, 1) <= 0) room.watch.HearFall(now);
  if (!target && ask.change.Find(StringCache::GameStateKey)) {
    room.watch.Judge(room.master, now);
    if (const auto phase = ReadJson<GameStateInfo>(ask.change.Get<std::string>(StringCache::GameStateKey)))
      room.watch.HearPhase(*phase, room.ClockAt(now), now);
  }
  const RoomValue* result = target ? nullptr : ask.change.Find(kResult);
  if (const auto* told = result ? result->As<RoomTable>() : nullptr) {
    RoomTable values = *told;
    ForwardResult(room, *session.member, values, now);
    for (RoomTable* place : {&table, &ask.change}) place->Set(kResult, values);
  }
  TellAll(room, News::Changed{session.member->actor, ask.target, std::move(ask.change)});
  BeginWhenReady(room, now);
  return true;
}

/// A battle begins when all of its members have said that they stand in it.
void RoomService::BeginWhenReady(Room& room, std::int64_t now) {
  const auto isReady = [](const auto& member) {
    return member->presence == Presence::Active &&
           member->properties.template Get<int>(StringCache::Ready) == 1;
  };
  if (room.HasBegun() || room.members.size() < kFewestPlayers || !std::ranges::all_of(room.members, isReady))
    return;
  room.begunAt = now;
  room.mayPause = false;
  room.watch = BattleWatch(!GameModeHelper::IsCoopLike(GameModeHelper::GetGameModeFromRoomName(room.name)));
  room.watch.Judge(room.master, now);
  std::vector<std::string> users;
  for (const auto& member : room.members) {
    member->playsSince = now;
    room.players.push_back({member->user});
    users.push_back(member->user);
  }
  if (m_host.battleBegun) m_host.battleBegun(room.name, users);
  const RoomEntry begun{std::string(kBegun), true};
  room.options.properties.Set(begun.key, begun.value);
  TellAll(room, News::Changed{0, 0, {begun}});
}

/// What is known of a player stays when he leaves.
void RoomService::NotePlayer(Room& room, Member& member, std::int64_t now) {
  const auto player = std::ranges::find(room.players, member.user, &RoomPlayer::user);
  if (player == room.players.end()) return;
  player->properties = member.properties;
  if (member.presence == Presence::Active)
    player->playedMilliseconds += now - std::exchange(member.playsSince, now);
}

/// The end of a battle goes to the accounts, with what the room knows of those who played.
void RoomService::ForwardResult(Room& room, const Member& writer, RoomTable& values, std::int64_t now) {
  constexpr std::size_t kMostUnsaved = 4;
  BattleEnd& end = *room.end;
  if (!m_host.resultWritten || !room.HasBegun() || end.isCounted || end.unsaved.size() >= kMostUnsaved)
    return;
  for (const auto& member : room.members) NotePlayer(room, *member, now);
  std::vector<RoomPlayer> players = room.players;
  for (RoomPlayer& player : players) {
    const Member* member = room.FindUser(player.user);
    player.isActive = member && member->presence == Presence::Active;
  }
  RoomResult result{room.name,
                    writer.user,
                    std::move(players),
                    now - room.startedAt,
                    now - room.begunAt,
                    room.options.properties,
                    values};
  if (end.unsaved.empty()) {
    const std::optional<bool> isCounted = m_host.resultWritten(result);
    values = result.values;
    end.isCounted = isCounted.value_or(false);
    if (isCounted) return;
    m_unsaved.push_back(room.end);
  }
  end.unsaved.push_back(std::move(result));
}

/// False while the disk is full, or fails.
bool RoomService::Save(BattleEnd& end) const {
  while (!end.isCounted && !end.unsaved.empty()) {
    const std::optional<bool> isCounted = m_host.resultWritten(end.unsaved.front());
    if (!isCounted) return false;
    end.isCounted = *isCounted;
    end.unsaved.erase(end.unsaved.begin());
  }
  end.unsaved.clear();
  return true;
}

static bool HoldsAllOf(const RoomTable& content, const RoomTable& part) {
  return std::ranges::all_of(part.entries, [&](const RoomEntry& entry) {
    const RoomValue* value = content.Find(entry.key);
    return value && *value == entry.value;
  });
}

/// What lies on the roads is the master's matter: others could fill the place that is kept for it.
bool RoomService::On(Session& session, int, Ask::Raise& ask, std::int64_t) {
  if (!session.IsMaster()) return false;
  Room& room = *session.room;
  if (ask.keeping == Keeping::TakeBack) {
    std::erase_if(room.kept, [&](const Room::Event& event) {
      const bool isMeant = event.code == ask.code && HoldsAllOf(event.content, ask.content);
      if (isMeant) room.keptBytes -= event.size;
      if (isMeant) room.memory.GiveBack(static_cast<std::int64_t>(event.size));
      return isMeant;
    });
    return true;
  }
  if (ask.keeping == Keeping::Keep) {
    if (room.kept.size() >= kMostKeptEvents || room.keptBytes + m_heard > kMostKeptBytes ||
        !room.memory.Take(static_cast<std::int64_t>(m_heard)))
      return false;
    room.keptBytes += m_heard;
    room.kept.push_back({session.member->actor, ask.code, ask.content, m_heard});
  }
  TellAll(room, News::Raised{session.member->actor, ask.code, std::move(ask.content)});
  return true;
}

/// Whoever gives the role away stops acting as master at once, so it must hear when it is still the one.
bool RoomService::On(Session& session, int connection, Ask::GiveMaster& ask, std::int64_t) {
  if (!session.room) return false;
  if (!session.IsMaster() || !session.room->IsActive(ask.actor)) {
    Tell(connection, News::MasterChanged{session.room->master});
    return false;
  }
  MakeMaster(*session.room, ask.actor);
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
