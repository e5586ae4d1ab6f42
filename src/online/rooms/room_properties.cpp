#include "online/rooms/room_properties.h"

#include <algorithm>
#include <atomic>

namespace Viza {

static std::size_t CreateKeyNumber() {
  static std::atomic<std::size_t> next = 0;
  return next++;
}

RoomPropertyKey::RoomPropertyKey(std::string name) : m_name(std::move(name)), m_number(CreateKeyNumber()) {}

std::size_t RoomPropertyNames::GetOrAddIndex(std::string_view name) {
  if (const auto known = m_indexByName.find(name); known != m_indexByName.end()) return known->second;
  const auto added = m_indexByName.emplace(name, m_names.size()).first;
  m_names.push_back(&added->first);
  return added->second;
}

std::size_t RoomPropertyNames::CacheIndex(const RoomPropertyKey& key) {
  if (key.m_number >= m_indexByKey.size()) m_indexByKey.resize(key.m_number + 64, kNoIndex);
  return m_indexByKey[key.m_number] = GetOrAddIndex(key.m_name);
}

RoomTable RoomProperties::ToTable() const {
  RoomTable table;
  for (std::size_t index = 0; index < m_slots.size(); ++index)
    if (At(index)) table.entries.push_back({m_names->NameAt(index), m_slots[index].value});
  std::ranges::sort(table.entries, {}, &RoomEntry::key);
  return table;
}

RoomProperties::Slot& RoomProperties::EnsureSlot(std::string_view name) {
  const std::size_t index = m_names->GetOrAddIndex(name);
  if (index >= m_slots.size()) m_slots.resize(index + 1);
  return m_slots[index];
}

void RoomProperties::Write(const RoomTable& change) {
  for (const RoomEntry& entry : change.entries) {
    Slot& slot = EnsureSlot(entry.key);
    slot.value = entry.value;
    ++slot.pendingWrites;
  }
}

void RoomProperties::ApplyReceived(const RoomTable& change, bool isOwn) {
  for (const RoomEntry& entry : change.entries) {
    Slot& slot = EnsureSlot(entry.key);
    if (isOwn && slot.pendingWrites > 0)
      --slot.pendingWrites;  // own writes come back in the order of writing
    if (slot.pendingWrites == 0) slot.value = entry.value;
  }
}

}  // namespace Viza
