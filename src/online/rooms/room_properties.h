#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "online/rooms/room_value.h"

namespace Viza {

/// A property's name, made once and kept: reading with it costs no text work.
class RoomKey {
 public:
  explicit RoomKey(std::string name);
  const std::string& Name() const { return m_name; }

 private:
  friend class RoomNames;
  std::string m_name;
  std::size_t m_number;
};

/// Gives every property name of a room its place, the same for all tables of the room.
class RoomNames {
 public:
  std::size_t PlaceOf(std::string_view name);
  std::size_t PlaceOf(const RoomKey& key) {
    if (key.m_number < m_byKey.size() && m_byKey[key.m_number] != kUnknown) [[likely]]
      return m_byKey[key.m_number];
    return Learn(key);
  }
  const std::string& NameAt(std::size_t place) const { return *m_names[place]; }

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  static constexpr auto kUnknown = static_cast<std::size_t>(-1);
  std::size_t Learn(const RoomKey& key);

  std::unordered_map<std::string, std::size_t, Hash, std::equal_to<>> m_places;
  std::vector<const std::string*> m_names;
  std::vector<std::size_t> m_byKey;
};

/// The properties of a room or of one member, as this client sees them.
///
/// An own write counts at once. Until the service has told it to everybody, older news of the same property
/// does not undo it.
class RoomProperties {
 public:
  explicit RoomProperties(RoomNames& names) : m_names(&names) {}

  /// The value of a property, or null.
  const RoomValue* Find(const RoomKey& key) const { return At(m_names->PlaceOf(key)); }
  const RoomValue* Find(std::string_view name) const { return At(m_names->PlaceOf(name)); }

  /// The value when it is there and exactly of this type.
  template <class T, class Key>
  T Get(const Key& key, T otherwise = {}) const {
    const RoomValue* value = Find(key);
    const T* held = value ? value->As<T>() : nullptr;
    return held ? *held : std::move(otherwise);
  }
  /// Whether an own write of it has not come back yet. It will replace whatever is heard until then.
  bool IsUnderWay(std::string_view name) const {
    const std::size_t place = m_names->PlaceOf(name);
    return place < m_slots.size() && m_slots[place].underWay > 0;
  }
  /// All of them, in the order of their names.
  RoomTable ToTable() const;

 private:
  friend class RoomClient;
  struct Slot {
    RoomValue value;
    int underWay = 0;  // own writes that have not come back
  };
  const RoomValue* At(std::size_t place) const {
    return place < m_slots.size() && !m_slots[place].value.IsNull() ? &m_slots[place].value : nullptr;
  }
  Slot& SlotOf(std::string_view name);
  void Write(const RoomTable& change);
  void Hear(const RoomTable& change, bool isOwn);

  RoomNames* m_names;
  std::vector<Slot> m_slots;
};

}  // namespace Viza
