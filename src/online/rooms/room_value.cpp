#include "online/rooms/room_value.h"

#include <algorithm>

namespace Viza {

static auto FindEntry(auto& entries, std::string_view key) {
  return std::find_if(entries.begin(), entries.end(),
                      [&](const RoomEntry& entry) { return entry.key == key; });
}

RoomTable::RoomTable(std::initializer_list<RoomEntry> list) : entries(list) {}

const RoomValue* RoomTable::Find(std::string_view key) const {
  const auto it = FindEntry(entries, key);
  return it == entries.end() ? nullptr : &it->value;
}

void RoomTable::Set(std::string_view key, RoomValue value) {
  const auto it = FindEntry(entries, key);
  if (it == entries.end()) {
    entries.push_back({std::string(key), std::move(value)});
  } else {
    it->value = std::move(value);
  }
}

void RoomTable::Remove(std::string_view key) {
  const auto it = FindEntry(entries, key);
  if (it != entries.end()) entries.erase(it);
}

void RoomTable::Apply(const RoomTable& change) {
  for (const RoomEntry& entry : change.entries)
    entry.value.IsNull() ? Remove(entry.key) : Set(entry.key, entry.value);
}

bool RoomTable::operator==(const RoomTable& other) const { return entries == other.entries; }

template <class T>
static std::size_t MemoryOfAll(const std::vector<T>& list);

static std::size_t MemoryOf(const RoomTexts& texts) { return MemoryOfAll(texts); }
static std::size_t MemoryOf(const RoomEntry& entry) { return MemoryOf(entry.key) + MemoryOf(entry.value); }
std::size_t MemoryOf(const RoomValues& values) { return MemoryOfAll(values); }
std::size_t MemoryOf(const RoomTable& table) { return MemoryOfAll(table.entries); }

/// The size of an allocation, including the allocator's overhead.
static std::size_t AllocationSize(std::size_t bytes) { return bytes == 0 ? 0 : bytes + 24; }

template <class T>
static std::size_t MemoryOfAll(const std::vector<T>& list) {
  std::size_t sum = AllocationSize(list.size() * sizeof(T));
  for (const T& item : list) sum += MemoryOf(item);
  return sum;
}

std::size_t MemoryOf(const std::string& text) {
  static const std::size_t kInlineCapacity = std::string().capacity();
  return text.size() <= kInlineCapacity ? 0 : AllocationSize(text.size());
}

std::size_t MemoryOf(const RoomValue& value) {
  return std::visit(
      []<class T>(const T& held) -> std::size_t {
        if constexpr (std::is_arithmetic_v<T> || std::is_empty_v<T>) {
          return 0;
        } else {
          return MemoryOf(held);
        }
      },
      static_cast<const RoomValue::variant&>(value));
}

}  // namespace Viza
