#include "online/rooms/room_codec.h"

namespace Viza {

void RoomWriter::Count(std::size_t count, std::size_t limit) {
  if (count > limit) m_ok = false;
  for (; count >= 128; count >>= 7) m_out.push_back(static_cast<std::uint8_t>(count | 128));
  m_out.push_back(static_cast<std::uint8_t>(count));
}

void RoomWriter::Table(const RoomTable& table, int depth) {
  Count(table.entries.size(), kLongestRoomList);
  for (const RoomEntry& entry : table.entries) {
    Text(entry.key, kLongestRoomKey);
    Value(entry.value, depth);
  }
}

void RoomWriter::Values(const RoomValues& values, int depth) {
  Count(values.size(), kLongestRoomList);
  for (const RoomValue& value : values) Value(value, depth + 1);
}

void RoomWriter::Value(const RoomValue& value, int depth) {
  if (depth > kDeepestRoomValue || (value.IsNull() && depth > 0)) {
    m_ok = false;
    return;
  }
  m_out.push_back(static_cast<std::uint8_t>(value.index()));
  std::visit(
      [&]<class T>(const T& held) {
        if constexpr (std::is_same_v<T, RoomTable>) {
          Table(held, depth + 1);
        } else if constexpr (std::is_same_v<T, RoomValues>) {
          Values(held, depth);
        } else if constexpr (!std::is_same_v<T, std::monostate>) {
          Put(held);
        }
      },
      value);
}

bool RoomReader::Fail() {
  m_in = {};
  return m_ok = false;
}

/// Reads a count. Each item needs at least one byte, so a valid count can't exceed the number of remaining
/// bytes.
bool RoomReader::Count(std::size_t& count, std::size_t limit) {
  count = 0;
  for (int shift = 0; shift < 28; shift += 7) {
    std::uint8_t byte = 0;
    if (!Get(byte)) return false;
    count |= static_cast<std::size_t>(byte & 127) << shift;
    if (byte & 128) continue;
    const bool isShortest = byte != 0 || shift == 0;
    return (isShortest && count <= limit && count <= m_in.size()) || Fail();
  }
  return Fail();
}

bool RoomReader::Table(RoomTable& table, int depth) {
  return List(table.entries, [&](RoomEntry& entry) {
    return Text(entry.key, kLongestRoomKey) && Value(entry.value, depth);
  });
}

bool RoomReader::Values(RoomValues& values, int depth) {
  return List(values, [&](RoomValue& value) { return Value(value, depth + 1); });
}

bool RoomReader::Value(RoomValue& value, int depth) {
  std::uint8_t type = 0;
  constexpr std::size_t kTypes = std::variant_size_v<RoomValue::variant>;
  if (!Get(type) || type >= kTypes || depth > kDeepestRoomValue) return Fail();
  return boost::mp11::mp_with_index<kTypes>(type, [&](auto index) {
    auto& held = value.template emplace<index>();
    using T = std::remove_reference_t<decltype(held)>;
    if constexpr (std::is_same_v<T, std::monostate>) {
      return depth == 0 || Fail();  // null removes a property, so it isn't valid inside another value
    } else if constexpr (std::is_same_v<T, RoomTable>) {
      return Table(held, depth + 1);
    } else if constexpr (std::is_same_v<T, RoomValues>) {
      return Values(held, depth);
    } else {
      return Get(held);
    }
  });
}

}  // namespace Viza
