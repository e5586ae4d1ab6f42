#include "services/rooms/property_rights.h"

#include <algorithm>

#include "rules/battles/property_info.h"

namespace Viza {

bool MayWriteOfMember(const RoomEntry& entry, const PropertyWriter& writer) {
  const ToldRow* row = FindTold(ToldOfMembers(), entry.key);
  // Properties that StringCache doesn't define can't be removed, and continue to count towards the owner's
  // limit. Clients would keep the memory for the properties' names anyway.
  if (!row) return writer.isOwner && writer.hasPlace && !entry.value.IsNull();
  if (!row->Takes(entry.value)) return false;
  const bool isAtStart = writer.isOwner && !writer.isInBattle;
  switch (row->writer) {
    case Writer::Own:
      return writer.isOwner;
    case Writer::Start:
    case Writer::Account:
      return isAtStart;
    // In a battle, properties that only the master writes can't be removed. One of them is HP, which shows
    // the room whether a king has fallen.
    case Writer::Master:
      if (writer.isInBattle && entry.value.IsNull()) return false;
      return writer.isMaster || (isAtStart && (entry.value.IsNull() || entry.value == row->start));
    case Writer::Both:
      return writer.isMaster || writer.isOwner;
    case Writer::Maker:
    case Writer::Service:
      break;
  }
  return false;
}

/// Whether the writer may write this property of the room. The mirror deck is set when the room is created.
/// Later, the master may remove it, but not change it. During a battle, no other property can be removed.
bool MayWriteOfRoom(const RoomEntry& entry, const PropertyWriter& writer) {
  const ToldRow* row = FindTold(ToldOfRooms(), entry.key);
  if (!row) return false;
  if (row->writer == Writer::Maker) return writer.isMaster && entry.value.IsNull();
  if (!row->Takes(entry.value) || (writer.isInBattle && entry.value.IsNull())) return false;
  return row->writer == Writer::Own || (row->writer == Writer::Master && writer.isMaster);
}

bool MayMakeRoomWith(const RoomEntry& entry) {
  const ToldRow* row = FindTold(ToldOfRooms(), entry.key);
  return row && row->writer == Writer::Maker && row->Takes(entry.value);
}

bool HasPlaceForOthers(const RoomTable& member, const RoomTable& change) {
  // Limits for the number of names, and for the memory of names and values.
  constexpr std::size_t kMost = 256, kBytes = 24 * 1'024;
  RoomTable others;
  const auto isOther = [](const RoomEntry& entry) { return !FindTold(ToldOfMembers(), entry.key); };
  std::ranges::copy_if(change.entries, std::back_inserter(others.entries), isOther);
  if (others.entries.empty()) return true;
  std::ranges::copy_if(member.entries, std::back_inserter(others.entries),
                       [&](const RoomEntry& entry) { return isOther(entry) && !change.Find(entry.key); });
  return others.entries.size() <= kMost && MemoryOf(others) <= kBytes;
}

}  // namespace Viza
