#include "online/rooms/room_value.h"

#include <algorithm>

namespace Viza {

static auto Place(auto& entries, std::string_view key) {
  return std::find_if(entries.begin(), entries.end(),
                      [&](const RoomEntry& entry) { return entry.key == key; });
}

RoomTable::RoomTable(std::initializer_list<RoomEntry> list) : entries(list) {}

const RoomValue* RoomTable::Find(std::string_view key) const {
  const auto place = Place(entries, key);
  return place == entries.end() ? nullptr : &place->value;
}

void RoomTable::Set(std::string_view key, RoomValue value) {
  const auto place = Place(entries, key);
  if (place == entries.end()) {
    entries.push_back({std::string(key), std::move(value)});
  } else {
    place->value = std::move(value);
  }
}

void RoomTable::Remove(std::string_view key) {
  const auto place = Place(entries, key);
  if (place != entries.end()) entries.erase(place);
}

bool RoomTable::operator==(const RoomTable& other) const { return entries == other.entries; }

}  // namespace Viza
