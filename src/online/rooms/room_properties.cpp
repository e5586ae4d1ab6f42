#include "online/rooms/room_properties.h"

#include <algorithm>
#include <atomic>

namespace Viza {

static std::size_t NextKeyNumber() {
  static std::atomic<std::size_t> next = 0;
  return next++;
}

RoomKey::RoomKey(std::string name) : m_name(std::move(name)), m_number(NextKeyNumber()) {}

std::size_t RoomNames::PlaceOf(std::string_view name) {
  if (const auto known = m_places.find(name); known != m_places.end()) return known->second;
  const auto added = m_places.emplace(name, m_names.size()).first;
  m_names.push_back(&added->first);
  return added->second;
}

std::size_t RoomNames::Learn(const RoomKey& key) {
  if (key.m_number >= m_byKey.size()) m_byKey.resize(key.m_number + 64, kUnknown);
  return m_byKey[key.m_number] = PlaceOf(key.m_name);
}

RoomTable RoomProperties::ToTable() const {
  RoomTable table;
  for (std::size_t place = 0; place < m_slots.size(); ++place)
    if (At(place)) table.entries.push_back({m_names->NameAt(place), m_slots[place].value});
  std::ranges::sort(table.entries, {}, &RoomEntry::key);
  return table;
}

RoomProperties::Slot& RoomProperties::SlotOf(std::string_view name) {
  const std::size_t place = m_names->PlaceOf(name);
  if (place >= m_slots.size()) m_slots.resize(place + 1);
  return m_slots[place];
}

void RoomProperties::Write(const RoomTable& change) {
  for (const RoomEntry& entry : change.entries) {
    Slot& slot = SlotOf(entry.key);
    slot.value = entry.value;
    ++slot.underWay;
  }
}

void RoomProperties::Hear(const RoomTable& change, bool isOwn) {
  for (const RoomEntry& entry : change.entries) {
    Slot& slot = SlotOf(entry.key);
    if (isOwn && slot.underWay > 0) --slot.underWay;  // own writes come back in the order of writing
    if (slot.underWay == 0) slot.value = entry.value;
  }
}

}  // namespace Viza
