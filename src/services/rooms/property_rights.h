#pragma once

namespace Viza {

struct RoomEntry;

/// Who wants to write a property, and when.
struct PropertyWriter {
  bool isMaster;  // of the room
  bool isOwner;   // it is his own member's
  bool isInBattle;
};

/// Each value has its type, and one who may write it: StringCache says who. What isn't there is its owner's.
bool MayWriteOfMember(const RoomEntry& entry, const PropertyWriter& writer);
/// The same for what belongs to the room.
bool MayWriteOfRoom(const RoomEntry& entry, const PropertyWriter& writer);
/// Whether a room may begin with it.
bool MayMakeRoomWith(const RoomEntry& entry);

}  // namespace Viza
