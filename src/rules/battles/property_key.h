#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/describe.h"

namespace Viza {

/// Who may write a property of a room or a member.
enum class Writer {
  ByMember,                       // the member itself; for a property of the room: any member
  ByMemberBeforeBattle,           // the member itself, until the battle begins
  ByMemberBeforeBattleCorrected,  // like ByMemberBeforeBattle, but the server corrects the value
  ByMaster,  // the client that leads the battle; before the battle, the member may reset the property
  ByMemberAndMaster,  // the member itself and the master
  ByRoomCreator,      // the client that creates the room, at that time; the master may remove it later
  ByServer,           // the room service
};

/// What the handshake before a battle does with a member's property:
/// Ignored: doesn't clear it or wait for it.
/// ResetToStart: resets it to its start value.
/// Removed: removes the old value.
/// AwaitRemoval: like Removed, and the other player waits until it is gone.
/// AwaitStartValue: like AwaitRemoval. Then both players wait until it has its start value.
/// AwaitAnyValue: like AwaitRemoval. Then both players wait until it has any value.
/// AwaitAbsence: like AwaitRemoval, and it must not exist when the battle begins.
enum class Handshake {
  Ignored,
  ResetToStart,
  RemoveOldValue,
  AwaitRemoval,
  AwaitStartValue,
  AwaitAnyValue,
  AwaitAbsence
};

/// The range to which values from other clients are clamped. With the defaults, the sum of two values doesn't
/// overflow.
template <class T>
struct Limits {};
template <class T>
requires std::is_arithmetic_v<T>
struct Limits<T> {
  T min = 0, max = std::is_floating_point_v<T> ? 1'000
                   : sizeof(T) == 8            ? static_cast<T>(1e18)
                                               : 1'000'000'000;
};

/// A name that can be concatenated at compile time.
struct PropertyName {
  constexpr PropertyName(const char* name) : PropertyName(std::string_view(name)) {}
  constexpr PropertyName(std::string_view a, std::string_view b = {}, std::string_view c = {}) {
    for (const std::string_view part : {a, b, c})
      for (const char letter : part) letters[length++] = letter;
  }
  constexpr operator std::string_view() const { return {letters, length}; }
  operator std::string() const { return {letters, length}; }
  char letters[39]{};
  unsigned char length = 0;
};

/// A named property of a room or a member, with its type. The server rejects values of another type.
template <class T>
struct PropertyKey : PropertyName {
  struct NoStartValue {};
  using Start = std::conditional_t<std::is_arithmetic_v<T>, T, NoStartValue>;

  constexpr PropertyKey(PropertyName name, Viza::Writer allowedWriter,
                        Viza::Handshake handshakeRule = Viza::Handshake::Ignored, Start initialValue = {},
                        Viza::Limits<T> range = {})
      : PropertyName(name),
        writer(allowedWriter),
        handshake(handshakeRule),
        startValue(initialValue),
        limits(range) {}
  Viza::Writer writer;
  Viza::Handshake handshake;
  [[no_unique_address]] Start startValue;  // initial value in a battle, unless each player has their own
  [[no_unique_address]] Viza::Limits<T> limits;
};

/// Creates N properties with numbered names. `firstDigit` is the digit in the first name.
template <std::size_t N, class T>
constexpr std::array<PropertyKey<T>, N> MakeNumberedKeys(std::string_view prefix, char firstDigit,
                                                         const PropertyKey<T>& each) {
  return [&]<std::size_t... I>(std::index_sequence<I...>) {
    const char digits[]{static_cast<char>(firstDigit + I)...};
    return std::array<PropertyKey<T>, N>{PropertyKey<T>({prefix, {digits + I, 1}, each}, each.writer,
                                                        each.handshake, each.startValue, each.limits)...};
  }(std::make_index_sequence<N>());
}
/// Creates one property for each value of an enumeration. The value's name is appended to the property's
/// name.
template <class E, class T>
constexpr auto MakeNamedKeys(const PropertyKey<T>& each) {
  return [&]<std::size_t... I>(std::index_sequence<I...>) {
    return std::array{PropertyKey<T>({each, kValues<E>[I].name}, each.writer, each.handshake, each.startValue,
                                     each.limits)...};
  }(std::make_index_sequence<kValues<E>.size()>());
}

}  // namespace Viza
