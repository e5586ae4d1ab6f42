#pragma once
#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <cmath>
#include <cstring>
#include <span>
#include <type_traits>

#include "engine/describe.h"
#include "online/rooms/room_value.h"

// The binary format of room and chat messages. Numbers are little-endian. Counts have a variable length, with
// seven bits in each byte. A message begins with one byte, the index of its type in a variant such as
// `ToServer::Any`. Chat clients put kChatMessagePrefix in front of that. Writer and reader check the same
// limits. The room service can send several messages as one, without a separator.

namespace Viza {

using Bytes = std::vector<std::uint8_t>;

inline constexpr std::size_t kMaxRoomMessageBytes = 65'536;
inline constexpr std::size_t kMaxRoomTextBytes = 16'384;
inline constexpr std::size_t kMaxRoomKeyBytes = 64;
inline constexpr std::size_t kMaxRoomListItems = 1'024;
inline constexpr int kMaxRoomValueDepth = 6;

class RoomWriter {
 public:
  explicit RoomWriter(Bytes& out) : m_out(out) {}

  template <class T>
  void Put(const T& value) {
    if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
      if constexpr (std::is_floating_point_v<T>) m_isValid = m_isValid && std::isfinite(value);
      const auto* bytes = reinterpret_cast<const std::uint8_t*>(&value);
      m_out.insert(m_out.end(), bytes, bytes + sizeof value);
    } else {
      boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_public>>(
          [&](auto member) { Put(value.*member.pointer); });
    }
  }
  template <class T>
  void Put(const std::vector<T>& list) {
    WriteCount(list.size(), kMaxRoomListItems);
    for (const T& item : list) Put(item);
  }
  void Put(const Bytes& bytes) { WriteText(bytes, kMaxRoomListItems); }
  void Put(const std::string& text) { WriteText(text, kMaxRoomTextBytes); }
  void Put(const RoomTable& table) { WriteTable(table, 0); }
  void Put(const RoomValues& values) { WriteValues(values, 0); }

  bool IsValid() const { return m_isValid; }

 private:
  void WriteCount(std::size_t count, std::size_t limit);
  template <class Letters>
  void WriteText(const Letters& text, std::size_t limit) {
    WriteCount(text.size(), limit);
    m_out.insert(m_out.end(), text.begin(), text.end());
  }
  void WriteTable(const RoomTable& table, int depth);
  void WriteValues(const RoomValues& values, int depth);
  void WriteValue(const RoomValue& value, int depth);

  Bytes& m_out;
  bool m_isValid = true;
};

/// Reads data from the network, which may be invalid. After the first error, all further reads fail.
class RoomReader {
 public:
  explicit RoomReader(std::span<const std::uint8_t> in) : m_in(in) {}

  template <class T>
  bool Get(T& value) {
    if constexpr (std::is_same_v<T, bool>) {
      std::uint8_t byte = 0;
      if (!Get(byte) || byte > 1) return Fail();
      value = byte != 0;
      return true;
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
      if (m_in.size() < sizeof value) return Fail();
      std::memcpy(&value, m_in.data(), sizeof value);
      m_in = m_in.subspan(sizeof value);
      if constexpr (std::is_enum_v<T>) return !NameOf(value).empty() || Fail();
      if constexpr (std::is_floating_point_v<T>) return std::isfinite(value) || Fail();
      return true;
    } else {
      bool ok = true;
      boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_public>>(
          [&](auto member) { ok = ok && Get(value.*member.pointer); });
      return ok;
    }
  }
  template <class T>
  bool Get(std::vector<T>& list) {
    return ReadList(list, [&](T& item) { return Get(item); });
  }
  bool Get(Bytes& bytes) { return ReadText(bytes, kMaxRoomListItems); }
  bool Get(std::string& text) { return ReadText(text, kMaxRoomTextBytes); }
  bool Get(RoomTable& table) { return ReadTable(table, 0); }
  bool Get(RoomValues& values) { return ReadValues(values, 0); }

  bool AtEnd() const { return m_isValid && m_in.empty(); }
  std::span<const std::uint8_t> Rest() const { return m_in; }

 private:
  bool Fail();
  bool ReadCount(std::size_t& count, std::size_t limit);
  template <class Letters>
  bool ReadText(Letters& text, std::size_t limit) {
    std::size_t count = 0;
    if (!ReadCount(count, limit)) return false;
    text.assign(m_in.begin(), m_in.begin() + static_cast<std::ptrdiff_t>(count));
    m_in = m_in.subspan(count);
    return true;
  }
  bool ReadTable(RoomTable& table, int depth);
  bool ReadValues(RoomValues& values, int depth);
  bool ReadValue(RoomValue& value, int depth);
  template <class T, class Read>
  bool ReadList(std::vector<T>& list, Read read) {
    std::size_t count = 0;
    if (!ReadCount(count, kMaxRoomListItems)) return false;
    list.clear();
    list.reserve(count);
    while (count-- > 0)
      if (!read(list.emplace_back())) return false;
    return true;
  }

  std::span<const std::uint8_t> m_in;
  bool m_isValid = true;
};

/// Replaces `out` with the encoded message. Returns false if the message contains a value that can't be sent,
/// such as NaN or a text that is too long.
template <class Message, class Kind>
bool WriteRoomMessage(const Kind& message, Bytes& out) {
  out.assign(1, static_cast<std::uint8_t>(boost::mp11::mp_find<Message, Kind>::value));
  RoomWriter writer(out);
  writer.Put(message);
  return writer.IsValid();
}

/// Reads the first message, and removes it from `bytes`. If it is invalid, returns false and removes
/// everything.
template <class Message>
bool ReadNextRoomMessage(std::span<const std::uint8_t>& bytes, Message& message) {
  constexpr std::size_t kKindCount = boost::mp11::mp_size<Message>::value;
  const auto all = std::exchange(bytes, {});
  if (all.empty() || all[0] >= kKindCount) return false;
  RoomReader reader(all.subspan(1));
  const bool isValid = boost::mp11::mp_with_index<kKindCount>(
      all[0], [&](auto kind) { return reader.Get(message.template emplace<kind>()); });
  bytes = reader.Rest();
  return isValid;
}

/// Returns false unless the bytes are exactly one valid message.
template <class Message>
bool ReadRoomMessage(std::span<const std::uint8_t> bytes, Message& message) {
  return ReadNextRoomMessage(bytes, message) && bytes.empty();
}

}  // namespace Viza
