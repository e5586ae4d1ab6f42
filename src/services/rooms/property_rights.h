#pragma once

namespace Viza {

struct RoomEntry;

/// Who wants to write a property, and when.
struct PropertyWriter {
  bool isMaster;  // of the room
  bool isOwner;   // it is his own member's
  bool isInBattle;
};

/// Each value has one who may write it. The master keeps the score of both sides; a hand and what is spent
/// belong to their player, who can't change any more who he is once the battle has begun. Boards belong to
/// their players too, but bosses, whom the master leads, change them as well.
bool MayWriteOfMember(const RoomEntry& entry, const PropertyWriter& writer);
/// The same for what belongs to the room.
bool MayWriteOfRoom(const RoomEntry& entry, const PropertyWriter& writer);

}  // namespace Viza
