// What members do to their room and tell each other in it.
#include <algorithm>

#include "services/rooms/service_room.h"

namespace Viza {

static constexpr std::size_t kMostKeptEvents = 1'024;
static constexpr std::string_view kMirrorDeck = "gmi";  // the deck that both sides of a mirror game play
static constexpr std::string_view kResult = "result";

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
/// deck is its creator's own, and the first result stands: both may give up at once. What is taken out is
/// returned with the value that holds.
RoomTable RoomService::TakeOutForbidden(const Room& room, const Member& writer, Ask::Write& ask) const {
  constexpr int kCreator = 1;
  RoomTable holds;
  if (ask.target != 0) return holds;
  std::erase_if(ask.change.entries, [&](const RoomEntry& entry) {
    const RoomValue* value = room.options.properties.Find(entry.key);
    const bool isForeignDeck = entry.key == kMirrorDeck && writer.actor != kCreator &&
                               !(entry.value.IsNull() && room.master == writer.actor);
    const bool isSecondResult = entry.key == kResult && value && !entry.value.IsNull();
    if (!isForeignDeck && !isSecondResult) return false;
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
    m_host.correct(target->user, room.name, room.options.properties, target->properties, ask.change);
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
  const RoomValue* result = ask.forward && !target ? ask.change.Find(kResult) : nullptr;
  if (const auto* values = result ? result->As<RoomTable>() : nullptr)
    ForwardResult(room, *session.member, *values, now);
  TellAll(room, News::Changed{session.member->actor, ask.target, std::move(ask.change)});
  return true;
}

/// The end of a battle goes to the accounts, with what the room knows of those who played.
void RoomService::ForwardResult(const Room& room, const Member& writer, const RoomTable& values,
                                std::int64_t now) {
  if (!m_host.resultWritten) return;
  std::vector<RoomPlayer> players = room.players;
  for (RoomPlayer& player : players) {
    const Member* member = room.FindUser(player.user);
    player.isActive = member && member->presence == Presence::Active;
    if (member) player.properties = member->properties;
  }
  m_host.resultWritten(
      {room.name, writer.user, std::move(players), now - room.startedAt, room.options.properties, values});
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

/// Whoever gives the role away stops acting as master at once, so it must hear when it is still the one.
bool RoomService::On(Session& session, int connection, Ask::GiveMaster& ask, std::int64_t) {
  if (!session.room) return false;
  if (!session.IsMaster() || !session.room->IsActive(ask.actor)) {
    Tell(connection, News::MasterChanged{session.room->master});
    return false;
  }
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
