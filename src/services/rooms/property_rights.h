#pragma once

namespace Viza {

class RoomTable;
struct RoomEntry;

/// Who wants to write a property, and when.
struct PropertyWriter {
  bool isMaster;  // of the room
  bool isOwner;   // it is his own member's
  bool hasPlace;  // for names that StringCache doesn't have
  bool isInBattle;
};

/// Each value has its type, its greatest length, and one who may write it: StringCache says who. So whatever
/// somebody writes, the battle's own values always find their place.
bool MayWriteOfMember(const RoomEntry& entry, const PropertyWriter& writer);
/// The same for what belongs to the room.
bool MayWriteOfRoom(const RoomEntry& entry, const PropertyWriter& writer);
/// Whether a member's table takes what a change holds under names that StringCache doesn't have. They have a
/// place of their own, beside the battle's.
bool HasPlaceForOthers(const RoomTable& member, const RoomTable& change);
/// Whether a room may begin with it.
bool MayMakeRoomWith(const RoomEntry& entry);

}  // namespace Viza
