#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "online/rooms/room_value.h"

namespace Viza {

/// The name of a property. Create it once and keep it: after the first use in a room, reading with it needs
/// no string operations.
class RoomPropertyKey {
 public:
  explicit RoomPropertyKey(std::string name);
  const std::string& Name() const { return m_name; }

 private:
  friend class RoomPropertyNames;
  std::string m_name;
  std::size_t m_number;
};

/// Assigns an index to every property name of a room. The room's properties and those of its members use the
/// same indexes.
class RoomPropertyNames {
 public:
  /// Returns the name's index. Adds the name if it is unknown, even if the caller only wants to read a
  /// property.
  std::size_t GetOrAddIndex(std::string_view name);
  std::size_t GetOrAddIndex(const RoomPropertyKey& key) {
    if (key.m_number < m_indexByKey.size() && m_indexByKey[key.m_number] != kNoIndex) [[likely]]
      return m_indexByKey[key.m_number];
    return CacheIndex(key);
  }
  const std::string& NameAt(std::size_t index) const { return *m_names[index]; }

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  static constexpr auto kNoIndex = static_cast<std::size_t>(-1);
  std::size_t CacheIndex(const RoomPropertyKey& key);

  std::unordered_map<std::string, std::size_t, Hash, std::equal_to<>> m_indexByName;
  std::vector<const std::string*> m_names;
  std::vector<std::size_t> m_indexByKey;
};

/// The properties of a room or of a member, as this client knows them.
///
/// Own writes take effect at once. Until the server has sent them back, older changes of the same property
/// are ignored.
class RoomProperties {
 public:
  explicit RoomProperties(RoomPropertyNames& names) : m_names(&names) {}

  /// Null if the property doesn't exist.
  const RoomValue* Find(const RoomPropertyKey& key) const { return At(m_names->GetOrAddIndex(key)); }
  const RoomValue* Find(std::string_view name) const { return At(m_names->GetOrAddIndex(name)); }

  /// Returns `defaultValue` if the property doesn't exist or has another type.
  template <class T, class Key>
  T Get(const Key& key, T defaultValue = {}) const {
    const RoomValue* value = Find(key);
    const T* held = value ? value->As<T>() : nullptr;
    return held ? *held : std::move(defaultValue);
  }
  /// Whether this client is still waiting for the server to send back its last write of the property.
  bool IsWritePending(std::string_view name) const {
    const std::size_t index = m_names->GetOrAddIndex(name);
    return index < m_slots.size() && m_slots[index].pendingWrites > 0;
  }
  /// All properties, sorted by name.
  RoomTable ToTable() const;

 private:
  friend class RoomClient;
  struct Slot {
    RoomValue value;
    int pendingWrites = 0;  // own writes that the server hasn't sent back yet
  };
  const RoomValue* At(std::size_t index) const {
    return index < m_slots.size() && !m_slots[index].value.IsNull() ? &m_slots[index].value : nullptr;
  }
  Slot& EnsureSlot(std::string_view name);
  void Write(const RoomTable& change);
  void ApplyReceived(const RoomTable& change, bool isOwn);

  RoomPropertyNames* m_names;
  std::vector<Slot> m_slots;
};

}  // namespace Viza
