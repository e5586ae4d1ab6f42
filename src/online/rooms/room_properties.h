#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "online/rooms/room_value.h"

namespace Viza {

/// The name of a property. Create it once and keep it: after the first use in a room, reading with it needs
/// no string operations.
class RoomKey {
 public:
  explicit RoomKey(std::string name);
  const std::string& Name() const { return m_name; }

 private:
  friend class RoomNames;
  std::string m_name;
  std::size_t m_number;
};

/// Assigns an index to every property name of a room. The room's properties and those of its members use the
/// same indexes.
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

/// The properties of a room or of a member, as this client knows them.
///
/// Own writes take effect at once. Until the server has sent them back, older changes of the same property
/// are ignored.
class RoomProperties {
 public:
  explicit RoomProperties(RoomNames& names) : m_names(&names) {}

  /// Null if the property doesn't exist.
  const RoomValue* Find(const RoomKey& key) const { return At(m_names->PlaceOf(key)); }
  const RoomValue* Find(std::string_view name) const { return At(m_names->PlaceOf(name)); }

  /// Returns `otherwise` if the property doesn't exist or has another type.
  template <class T, class Key>
  T Get(const Key& key, T otherwise = {}) const {
    const RoomValue* value = Find(key);
    const T* held = value ? value->As<T>() : nullptr;
    return held ? *held : std::move(otherwise);
  }
  /// Whether this client is still waiting for the server to send back its last write of the property.
  bool IsUnderWay(std::string_view name) const {
    const std::size_t place = m_names->PlaceOf(name);
    return place < m_slots.size() && m_slots[place].underWay > 0;
  }
  /// All properties, sorted by name.
  RoomTable ToTable() const;

 private:
  friend class RoomClient;
  struct Slot {
    RoomValue value;
    int underWay = 0;  // own writes that the server hasn't sent back yet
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
