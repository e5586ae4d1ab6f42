// The part of the room service that handles requests about properties, events, the master, and closing a
// room.
#include <algorithm>

#include "engine/json.h"
#include "rules/battles/string_cache.h"
#include "services/rooms/property_rights.h"
#include "services/rooms/room_service_room.h"

namespace Viza {

// Enough for all mines of both sides and for hundreds of other objects on the paths. Each needs almost 1 KB.
static constexpr std::size_t kMaxStoredEvents = 1'024;
static constexpr std::size_t kMaxStoredEventBytes = kMaxStoredEvents * 1'024;

bool HasDuplicateName(const RoomTable& table) {
  std::vector<std::string_view> names;
  for (const RoomEntry& entry : table.entries) names.push_back(entry.key);
  std::ranges::sort(names);
  return std::ranges::adjacent_find(names) != names.end();
}

template <class T>
static const T* GetIf(const RoomValue* value) {
  return value ? value->As<T>() : nullptr;
}

/// Removes from the change all properties that the writer may not write. Returns them with their current
/// values.
RoomTable RoomService::RejectForbiddenProperties(const Room& room, const RoomSeat& writer,
                                                 ToServer::WriteProperties& request, const RoomTable& table) {
  const RoomSeat* owner = room.FindActor(request.target);  // null for properties of the room
  const bool hasBattleRules = room.battle.HasBegun() || (owner && room.preparation.HasPublished(*owner));
  PropertyWriter role{.isMaster = room.master == writer.actor,
                      .isOwner = request.target == writer.actor,
                      .hasCustomPropertySpace = HasSpaceForCustomProperties(table, request.change),
                      .isInDungeon = room.game.mode == GameMode::Dungeon};
  std::vector<RoomEntry>& entries = request.change.entries;
  // The master removes the mirror deck when the battle opens. Before that, both players need it.
  const bool isDeckNeeded = m_host.RequiresPreparation() && room.preparation.AcceptsNewPlayers();
  const auto rejected = std::ranges::stable_partition(entries, [&](const RoomEntry& entry) {
    if (isDeckNeeded && entry.key == std::string_view(StringCache::MirrorDeckKey)) return false;
    role.changesBattleValue = hasBattleRules && table.Find(entry.key);
    return owner ? CanWriteMemberProperty(entry, role) : CanWriteRoomProperty(entry, role);
  });
  RoomTable current;
  const auto reject = [&](auto begin) {
    for (auto entry = begin; entry != entries.end(); ++entry) {
      const RoomValue* value = table.Find(entry->key);
      current.entries.push_back({entry->key, value ? *value : RoomValue()});
    }
    entries.erase(begin, entries.end());
  };
  reject(rejected.begin());
  // Checked without the properties above, because they could hide a step of the preparation.
  const RoomValue* scene = request.change.Find(StringCache::MasterSceneKey);
  const bool isAccepted = owner ? room.preparation.AcceptsChange(writer, *owner, request.change)
                                : !scene || room.preparation.AcceptsScene(*scene);
  if (!isAccepted) reject(entries.begin());
  if (!current.entries.empty())
    RecordDroppedMessage(writer.user,
                         "the sender may not write the property " + WriteJson(current.entries.front().key));
  return current;
}

bool RoomService::Handle(Session& session, int connection, ToServer::WriteProperties& request,
                         std::int64_t nowMilliseconds) {
  if (!session.room) return false;
  Room& room = *session.room;
  RoomSeat* target = room.FindActor(request.target);
  if ((request.target != 0 && !target) || HasDuplicateName(request.change)) return false;
  RoomTable& table = target ? target->properties : room.properties;
  // Until the client receives its own write, it ignores older changes of the same property. So refused
  // properties are also sent back to it, with their current values.
  if (const RoomTable current = RejectForbiddenProperties(room, *session.member, request, table);
      !current.entries.empty())
    SendTo(connection, ToClient::PropertiesChanged{session.member->actor, request.target, current});
  if (target)
    m_host.CorrectProperties(target->user, room.name, room.initialProperties, target->properties,
                             request.change);
  if (!target) {
    if (const auto* pause = GetIf<RoomTable>(request.change.Find(StringCache::PauseKey))) {
      request.change.Set(StringCache::PauseKey, room.battle.ValidatePause(*pause, nowMilliseconds));
      room.battle.OnPauseReported();
    }
    if (const auto* result = GetIf<RoomTable>(request.change.Find(StringCache::ResultKey))) {
      const RoomTable reported = *result;
      request.change.Remove(StringCache::ResultKey);
      HandleReportedEnd(room, *session.member, reported, nowMilliseconds);
    }
  }
  if (request.change.entries.empty()) return true;
  table.Apply(request.change);
  if (!target && request.change.Find(StringCache::MasterSceneKey)) room.preparation.OnSceneOpened();
  room.battle.OnPropertiesChanged(*session.member, target, request.change, nowMilliseconds);
  Broadcast(room,
            ToClient::PropertiesChanged{session.member->actor, request.target, std::move(request.change)});
  if (room.preparation.TryComplete()) StartBattle(room, nowMilliseconds);
  return true;
}

/// Handles a client's report that the battle is over. If the room doesn't agree, or already has a result, the
/// client gets the room's current result back, which may be empty. Otherwise the room determines the result
/// itself. `SaveResult` corrects some of its values, such as the trophies, so it is called before the result
/// is sent to all members.
void RoomService::HandleReportedEnd(Room& room, const RoomSeat& reporter, const RoomTable& reported,
                                    std::int64_t nowMilliseconds) {
  std::optional<RoomResult> result = room.battle.TryEnd(reporter, reported, nowMilliseconds);
  if (!result) {
    const RoomValue* current = room.properties.Find(StringCache::ResultKey);
    return SendTo(reporter.connection,
                  ToClient::PropertiesChanged{
                      reporter.actor, 0, {{StringCache::ResultKey, current ? *current : RoomValue()}}});
  }
  SaveResult(*result);
  room.properties.Set(StringCache::ResultKey, result->values);
  Broadcast(room, ToClient::PropertiesChanged{reporter.actor, 0, {{StringCache::ResultKey, result->values}}});
}

void RoomService::SaveResult(RoomResult& result) {
  if (!m_host.SaveResult(result)) m_unsavedResults.push_back(result);
}

/// Whether the table contains all entries of `part`, which must be sorted by name. Neither may contain a
/// duplicate name.
static bool ContainsAll(const RoomTable& table, const std::vector<RoomEntry>& part) {
  const auto isInPart = [&](const RoomEntry& entry) {
    const auto found = std::ranges::lower_bound(part, entry.key, {}, &RoomEntry::key);
    return found != part.end() && *found == entry;
  };
  return std::ranges::count_if(table.entries, isInPart) == std::ssize(part);
}

/// Sends an event to all members, and if requested, stores it for players who enter the room later. With
/// `EventCaching::RemoveStored`, only removes stored events. Only the master may send or remove events,
/// because they describe what is on the paths. Other members could also use up the memory for stored events.
bool RoomService::Handle(Session& session, int, ToServer::RaiseEvent& request, std::int64_t) {
  if (!session.IsMaster() || HasDuplicateName(request.content)) return false;
  Room& room = *session.room;
  if (request.caching == EventCaching::RemoveStored) {
    std::vector<RoomEntry>& wanted = request.content.entries;
    std::ranges::sort(wanted, {}, &RoomEntry::key);
    std::erase_if(room.storedEvents, [&](const Room::Event& event) {
      const bool isMatch = event.code == request.code && ContainsAll(event.content, wanted);
      if (isMatch) room.storedEventBytes -= event.size;
      if (isMatch) room.memoryReservation.Release(static_cast<std::int64_t>(event.size));
      return isMatch;
    });
    return true;
  }
  if (request.caching == EventCaching::SendAndStore) {
    // A growing vector can reserve twice the memory that it needs.
    const std::size_t size = 2 * sizeof(Room::Event) + MemoryOf(request.content);
    if (room.storedEvents.size() >= kMaxStoredEvents || room.storedEventBytes + size > kMaxStoredEventBytes ||
        !room.memoryReservation.TryReserve(static_cast<std::int64_t>(size)))
      return false;
    room.storedEventBytes += size;
    room.storedEvents.push_back({session.member->actor, request.code, request.content, size});
  }
  Broadcast(room, ToClient::EventRaised{session.member->actor, request.code, std::move(request.content)});
  return true;
}

/// Makes another member the master, but not while the players prepare their battle, because the master has to
/// open it. If this isn't allowed, replies with the number of the current master, because the client has
/// already stopped acting as master.
bool RoomService::Handle(Session& session, int connection, ToServer::GiveMaster& request, std::int64_t) {
  if (!session.room) return false;
  if (!session.IsMaster() || !session.room->IsActive(request.actor) ||
      session.room->preparation.IsRunning()) {
    SendTo(connection, ToClient::MasterChanged{session.room->master});
    return false;
  }
  SetMaster(*session.room, request.actor);
  Broadcast(*session.room, ToClient::MasterChanged{request.actor});
  return true;
}

/// Games close the room at the end of a battle. This has no effect, because a room never accepts new players
/// once the battle is loading. Before that, a guest could lock out the friends of the room's host.
bool RoomService::Handle(Session& session, int, ToServer::SetOpen&, std::int64_t) { return session.room; }

}  // namespace Viza
