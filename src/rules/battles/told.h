#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/describe.h"

namespace Viza {

/// Who writes a value that lives in the properties of a room or of its members.
enum class Writer {
  Own,      // the member whom it is about; of the room's values, all
  Start,    // he too, but not any more once the battle has begun: it tells who he is
  Account,  // the same, and the account puts it right
  Master,   // who leads the battle; its first value comes with the others of the member
  Both,     // the member and the master
  Maker,    // of the room, when it is made; its master may take it away
  Service,  // the rooms' service itself
};

/// What the handshake before a battle does with a value of a member. It removes what an earlier battle has
/// left, and waits for most of it until the other has done so too; then it waits for the new values.
enum class Handshake { Ignored, Zeroed, Removed, Awaited, AwaitedStart, AwaitedAny, AwaitedNone };

/// What another client may tell of a value. The widest ranges are still safe to reckon with.
template <class T>
struct Limits {};
template <class T>
requires std::is_arithmetic_v<T>
struct Limits<T> {
  T least = 0, most = std::is_floating_point_v<T> ? 1'000
                      : sizeof(T) == 8            ? static_cast<T>(1e18)
                                                  : 1'000'000'000;
};

/// A name that the compiler has put together.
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

/// What a room or a member tells under a name, always as a value of the same type. A read or write that
/// means another doesn't compile, and what another client sends in spite of that is refused by the service.
template <class T>
struct Told : PropertyName {
  struct Nothing {};
  using Start = std::conditional_t<std::is_arithmetic_v<T>, T, Nothing>;

  constexpr Told(PropertyName name, Viza::Writer who, Viza::Handshake how = Viza::Handshake::Ignored,
                 Start first = {}, Viza::Limits<T> range = {})
      : PropertyName(name), writer(who), handshake(how), start(first), limits(range) {}
  Viza::Writer writer;
  Viza::Handshake handshake;
  [[no_unique_address]] Start start;  // what each battle begins with
  [[no_unique_address]] Viza::Limits<T> limits;
};

/// The same for each place, counted from `first`.
template <std::size_t N, class T>
constexpr std::array<Told<T>, N> Numbered(std::string_view before, char first, const Told<T>& each) {
  return [&]<std::size_t... I>(std::index_sequence<I...>) {
    const char digits[]{static_cast<char>(first + I)...};
    return std::array<Told<T>, N>{
        Told<T>({before, {digits + I, 1}, each}, each.writer, each.handshake, each.start, each.limits)...};
  }
  (std::make_index_sequence<N>());
}
/// The same for each value of an enumeration, by its name.
template <class E, class T>
constexpr auto Named(const Told<T>& each) {
  return [&]<std::size_t... I>(std::index_sequence<I...>) {
    return std::array{
        Told<T>({each, kValues<E>[I].name}, each.writer, each.handshake, each.start, each.limits)...};
  }
  (std::make_index_sequence<kValues<E>.size()>());
}

}  // namespace Viza
