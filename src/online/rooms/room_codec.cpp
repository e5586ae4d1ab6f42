#include "online/rooms/room_codec.h"

namespace Viza {

void RoomWriter::WriteCount(std::size_t count, std::size_t limit) {
  if (count > limit) m_isValid = false;
  for (; count >= 128; count >>= 7) m_out.push_back(static_cast<std::uint8_t>(count | 128));
  m_out.push_back(static_cast<std::uint8_t>(count));
}

void RoomWriter::WriteTable(const RoomTable& table, int depth) {
  WriteCount(table.entries.size(), kMaxRoomListItems);
  for (const RoomEntry& entry : table.entries) {
    WriteText(entry.key, kMaxRoomKeyBytes);
    WriteValue(entry.value, depth);
  }
}

void RoomWriter::WriteValues(const RoomValues& values, int depth) {
  WriteCount(values.size(), kMaxRoomListItems);
  for (const RoomValue& value : values) WriteValue(value, depth + 1);
}

void RoomWriter::WriteValue(const RoomValue& value, int depth) {
  if (depth > kMaxRoomValueDepth || (value.IsNull() && depth > 0)) {
    m_isValid = false;
    return;
  }
  m_out.push_back(static_cast<std::uint8_t>(value.index()));
  std::visit(
      [&]<class T>(const T& held) {
        if constexpr (std::is_same_v<T, RoomTable>) {
          WriteTable(held, depth + 1);
        } else if constexpr (std::is_same_v<T, RoomValues>) {
          WriteValues(held, depth);
        } else if constexpr (!std::is_same_v<T, std::monostate>) {
          Put(held);
        }
      },
      value);
}

bool RoomReader::Fail() {
  m_in = {};
  return m_isValid = false;
}

/// Reads a count. Each item needs at least one byte, so a valid count can't exceed the number of remaining
/// bytes.
bool RoomReader::ReadCount(std::size_t& count, std::size_t limit) {
  count = 0;
  for (int shift = 0; shift < 28; shift += 7) {
    std::uint8_t byte = 0;
    if (!Get(byte)) return false;
    count |= static_cast<std::size_t>(byte & 127) << shift;
    if (byte & 128) continue;
    const bool isShortestEncoding = byte != 0 || shift == 0;
    return (isShortestEncoding && count <= limit && count <= m_in.size()) || Fail();
  }
  return Fail();
}

bool RoomReader::ReadTable(RoomTable& table, int depth) {
  return ReadList(table.entries, [&](RoomEntry& entry) {
    return ReadText(entry.key, kMaxRoomKeyBytes) && ReadValue(entry.value, depth);
  });
}

bool RoomReader::ReadValues(RoomValues& values, int depth) {
  return ReadList(values, [&](RoomValue& value) { return ReadValue(value, depth + 1); });
}

bool RoomReader::ReadValue(RoomValue& value, int depth) {
  std::uint8_t type = 0;
  constexpr std::size_t kTypeCount = std::variant_size_v<RoomValue::variant>;
  if (!Get(type) || type >= kTypeCount || depth > kMaxRoomValueDepth) return Fail();
  return boost::mp11::mp_with_index<kTypeCount>(type, [&](auto index) {
    auto& held = value.template emplace<index>();
    using T = std::remove_reference_t<decltype(held)>;
    if constexpr (std::is_same_v<T, std::monostate>) {
      return depth == 0 || Fail();  // null removes a property, so it isn't valid inside another value
    } else if constexpr (std::is_same_v<T, RoomTable>) {
      return ReadTable(held, depth + 1);
    } else if constexpr (std::is_same_v<T, RoomValues>) {
      return ReadValues(held, depth);
    } else {
      return Get(held);
    }
  });
}

}  // namespace Viza
