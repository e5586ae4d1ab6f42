#include "online/rooms/room_json.h"

namespace Viza {

namespace {

struct Writer {
  template <class T>
  JsonValue operator()(const T& plain) const {
    if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
      return std::int64_t{plain};
    } else {
      return plain;
    }
  }
  template <class T>
  JsonValue operator()(const std::vector<T>& list) const {
    JsonList written;
    for (const T& item : list) {
      if constexpr (std::is_same_v<T, RoomValue>) {
        written.push_back(JsonOf(item));
      } else {
        written.push_back(item);
      }
    }
    return written;
  }
  JsonValue operator()(const RoomTable& table) const {
    JsonObject written;
    for (const RoomEntry& entry : table.entries) written.members.push_back({entry.key, JsonOf(entry.value)});
    return written;
  }
};

}  // namespace

JsonValue JsonOf(const RoomValue& value) {
  return std::visit(Writer(), static_cast<const RoomValue::variant&>(value));
}

}  // namespace Viza
