#include "services/rooms/property_rights.h"

#include "rules/battles/told_rows.h"

namespace Viza {

bool MayWriteOfMember(const RoomEntry& entry, const PropertyWriter& writer) {
  const ToldRow* row = FindTold(ToldOfMembers(), entry.key);
  if (!row) return writer.isOwner;
  if (!row->IsOfItsType(entry.value)) return false;
  const bool isAtStart = writer.isOwner && !writer.isInBattle;
  switch (row->writer) {
    case Writer::Own:
      return writer.isOwner;
    case Writer::Start:
    case Writer::Account:
      return isAtStart;
    case Writer::Master:  // without hit points nobody knows whether a king has fallen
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

/// The mirror deck is there from the beginning: a later one would be known to one of the two only. And no
/// battle becomes one that hasn't begun, in which players could tell anew who they are.
bool MayWriteOfRoom(const RoomEntry& entry, const PropertyWriter& writer) {
  const ToldRow* row = FindTold(ToldOfRooms(), entry.key);
  if (!row) return true;
  if (row->writer == Writer::Maker) return writer.isMaster && entry.value.IsNull();
  if (!row->IsOfItsType(entry.value) || (writer.isInBattle && entry.value.IsNull())) return false;
  return row->writer == Writer::Own || (row->writer == Writer::Master && writer.isMaster);
}

bool MayMakeRoomWith(const RoomEntry& entry) {
  const ToldRow* row = FindTold(ToldOfRooms(), entry.key);
  return !row || (row->writer == Writer::Maker && row->IsOfItsType(entry.value));
}

}  // namespace Viza
