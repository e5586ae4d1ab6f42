#pragma once
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Viza {

struct RoomValue;
struct RoomEntry;
using RoomTexts = std::vector<std::string>;
using RoomValues = std::vector<RoomValue>;

/// Names with their values, in the order in which they were added.
class RoomTable {
 public:
  RoomTable() = default;
  RoomTable(std::initializer_list<RoomEntry> list);

  /// Null if the name doesn't exist.
  const RoomValue* Find(std::string_view key) const;
  template <class T>
  T Get(std::string_view key, T defaultValue = {}) const;
  /// Replaces the value of a name, or adds it at the end.
  void Set(std::string_view key, RoomValue value);
  void Remove(std::string_view key);
  /// Sets or adds each value of the change, and removes those that are null there.
  void Apply(const RoomTable& change);
  bool operator==(const RoomTable&) const;

  std::vector<RoomEntry> entries;
};

/// A value that members of a room can send to each other. std::monostate is null; setting a property to null
/// removes it.
struct RoomValue : std::variant<std::monostate, bool, std::uint8_t, std::int16_t, std::int32_t, std::int64_t,
                                float, std::string, RoomTexts, RoomValues, RoomTable> {
  using variant::variant;

  bool IsNull() const { return std::holds_alternative<std::monostate>(*this); }
  /// Null if the value has another type.
  template <class T>
  const T* As() const {
    return std::get_if<T>(this);
  }
};

struct RoomEntry {
  std::string key;
  RoomValue value;
  bool operator==(const RoomEntry&) const = default;
};

/// Returns the memory that the value uses in addition to its sizeof, in bytes. This memory can be thirty
/// times the value's size in a message.
std::size_t MemoryOf(const RoomValue& value);
std::size_t MemoryOf(const std::string& text);
std::size_t MemoryOf(const RoomValues& values);
std::size_t MemoryOf(const RoomTable& table);

template <class T>
T RoomTable::Get(std::string_view key, T defaultValue) const {
  const RoomValue* value = Find(key);
  const T* held = value ? value->As<T>() : nullptr;
  return held ? *held : std::move(defaultValue);
}

}  // namespace Viza
