// The part of the room service that handles requests about properties, events, the master, and whether a room
// is open.
#include <algorithm>

#include "engine/json.h"
#include "rules/battles/string_cache.h"
#include "services/rooms/property_rights.h"
#include "services/rooms/service_room.h"

namespace Viza {

static constexpr std::size_t kMostKeptEvents = 1'024;
static constexpr std::size_t kMostKeptBytes = 512 * 1'024;

bool HasNameTwice(const RoomTable& table) {
  std::vector<std::string_view> names;
  for (const RoomEntry& entry : table.entries) names.push_back(entry.key);
  std::ranges::sort(names);
  return std::ranges::adjacent_find(names) != names.end();
}

template <class T>
static const T* As(const RoomValue* value) {
  return value ? value->As<T>() : nullptr;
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

/// Removes from the change all properties that the writer may not write. Returns them with their current
/// values.
RoomTable RoomService::TakeOutForbidden(const Room& room, const RoomSeat& writer, ToServer::Write& ask,
                                        const RoomTable& table) {
  PropertyWriter role{.isMaster = room.master == writer.actor,
                      .isOwner = ask.target == writer.actor,
                      .hasPlace = HasPlaceForOthers(table, ask.change)};
  RoomTable holds;
  std::erase_if(ask.change.entries, [&](const RoomEntry& entry) {
    const RoomValue* value = table.Find(entry.key);
    role.isInBattle = room.battle.HasBegun() && value;
    if (ask.target == 0 ? MayWriteOfRoom(entry, role) : MayWriteOfMember(entry, role)) return false;
    if (holds.entries.empty()) CountDropped("the sender may not write the property " + WriteJson(entry.key));
    holds.entries.push_back({entry.key, value ? *value : RoomValue()});
    return true;
  });
  return holds;
}

bool RoomService::On(Session& session, int connection, ToServer::Write& ask, std::int64_t now) {
  if (!session.room) return false;
  Room& room = *session.room;
  RoomSeat* target = room.FindActor(ask.target);
  if ((ask.target != 0 && !target) || HasNameTwice(ask.change)) return false;
  RoomTable& table = target ? target->properties : room.properties;
  // Until the client receives its own write, it ignores older changes of the same property. So refused
  // properties are also sent back to it, with their current values.
  if (const RoomTable holds = TakeOutForbidden(room, *session.member, ask, table); !holds.entries.empty())
    Tell(connection, ToClient::Changed{session.member->actor, ask.target, holds});
  if (target && m_host.correct)
    m_host.correct(target->user, room.name, room.begunWith, target->properties, ask.change);
  if (!target) {
    if (const auto* pause = As<RoomTable>(ask.change.Find(StringCache::PauseKey)))
      ask.change.Set(StringCache::PauseKey, room.battle.JudgePause(*pause, now));
    if (const auto* result = As<RoomTable>(ask.change.Find(StringCache::ResultKey))) {
      const RoomTable told = *result;
      ask.change.Remove(StringCache::ResultKey);
      End(room, *session.member, told, now);
    }
  }
  if (ask.change.entries.empty()) return true;
  Merge(table, ask.change);
  const RoomUpdate orders = room.battle.OnWritten(*session.member, target, ask.change, now);
  TellAll(room, ToClient::Changed{session.member->actor, ask.target, std::move(ask.change)});
  ApplyUpdate(room, orders, now);
  return true;
}

/// Handles a client's report that the battle is over. If the room doesn't agree, or already has a result, the
/// client gets the room's current result back, which may be empty. Otherwise the room determines the result
/// itself. `SaveResult` corrects some of its values, such as the trophies, so it is called before the result
/// is sent to all members.
void RoomService::End(Room& room, const RoomSeat& teller, const RoomTable& told, std::int64_t now) {
  std::optional<RoomResult> result = room.battle.End(teller, told, now);
  if (!result) {
    const RoomValue* holds = room.properties.Find(StringCache::ResultKey);
    return Tell(teller.connection,
                ToClient::Changed{teller.actor, 0, {{StringCache::ResultKey, holds ? *holds : RoomValue()}}});
  }
  SaveResult(*result);
  room.properties.Set(StringCache::ResultKey, result->values);
  TellAll(room, ToClient::Changed{teller.actor, 0, {{StringCache::ResultKey, result->values}}});
}

void RoomService::SaveResult(RoomResult& result) {
  if (!m_host.battleEnded(result)) m_unsaved.push_back(result);
}

static bool HoldsAllOf(const RoomTable& content, const RoomTable& part) {
  return std::ranges::all_of(part.entries, [&](const RoomEntry& entry) {
    const RoomValue* value = content.Find(entry.key);
    return value && *value == entry.value;
  });
}

/// Sends an event to all members, and if requested, keeps it for players who enter the room later. With
/// `Keeping::RemoveStored`, only removes kept events. Only the master may send or remove events, because they
/// describe what is on the paths. Other members could also use up the memory for kept events.
bool RoomService::On(Session& session, int, ToServer::Raise& ask, std::int64_t) {
  if (!session.IsMaster()) return false;
  Room& room = *session.room;
  if (ask.keeping == EventCaching::RemoveStored) {
    std::erase_if(room.kept, [&](const Room::Event& event) {
      const bool isMeant = event.code == ask.code && HoldsAllOf(event.content, ask.content);
      if (isMeant) room.keptBytes -= event.size;
      if (isMeant) room.memory.GiveBack(static_cast<std::int64_t>(event.size));
      return isMeant;
    });
    return true;
  }
  if (ask.keeping == EventCaching::SendAndStore) {
    // A growing vector can reserve twice the memory that it needs.
    const std::size_t size = 2 * sizeof(Room::Event) + MemoryOf(ask.content);
    if (room.kept.size() >= kMostKeptEvents || room.keptBytes + size > kMostKeptBytes ||
        !room.memory.Take(static_cast<std::int64_t>(size)))
      return false;
    room.keptBytes += size;
    room.kept.push_back({session.member->actor, ask.code, ask.content, size});
  }
  TellAll(room, ToClient::Raised{session.member->actor, ask.code, std::move(ask.content)});
  return true;
}

/// Makes another member the master. If this isn't allowed, replies with the number of the current master,
/// because the client has already stopped acting as master.
bool RoomService::On(Session& session, int connection, ToServer::GiveMaster& ask, std::int64_t) {
  if (!session.room) return false;
  if (!session.IsMaster() || !session.room->IsActive(ask.actor)) {
    Tell(connection, ToClient::MasterChanged{session.room->master});
    return false;
  }
  MakeMaster(*session.room, ask.actor);
  TellAll(*session.room, ToClient::MasterChanged{ask.actor});
  return true;
}

bool RoomService::On(Session& session, int, ToServer::SetOpen& ask, std::int64_t) {
  if (!session.room) return false;
  session.room->options.isOpen = ask.isOpen;
  TellAll(*session.room, ToClient::OpenChanged{ask.isOpen});
  return true;
}

}  // namespace Viza
