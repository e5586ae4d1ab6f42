#pragma once

namespace Viza {

class RoomTable;
struct RoomEntry;

/// The client that wants to write a property, and the state of its room.
struct PropertyWriter {
  bool isMaster;                // the room's master
  bool isOwner;                 // the property belongs to the writer
  bool hasCustomPropertySpace;  // there is space for properties that StringCache doesn't define
  bool changesBattleValue;
  bool isInDungeon;
};

/// Whether the writer may write this property of a member. StringCache defines the types and writers of the
/// battle's properties. Members may add others of their own.
bool CanWriteMemberProperty(const RoomEntry& entry, const PropertyWriter& writer);
bool CanWriteRoomProperty(const RoomEntry& entry, const PropertyWriter& writer);
/// Whether a member has enough space for the values in `change` that StringCache doesn't define. They have
/// their own limit, apart from the battle's values.
bool HasSpaceForCustomProperties(const RoomTable& member, const RoomTable& change);
/// Whether a room may be created with this property.
bool CanCreateRoomWith(const RoomEntry& entry);
/// Whether the room's properties contain a deck for both players, with which a mirror game can begin. Its
/// levels don't matter, because the server replaces them.
bool HasValidMirrorDeck(const RoomTable& room);

}  // namespace Viza
