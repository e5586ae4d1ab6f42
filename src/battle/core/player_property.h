#pragma once
#include <array>
#include <cstdint>
#include <string_view>
#include <type_traits>
#include <utility>

#include "rules/battles/property_key.h"

namespace Viza {

class PlayerState;
struct RoomValue;

class PlayerPropertyBase {
 public:
  std::string_view Name() const { return m_name; }

 protected:
  PlayerPropertyBase(PlayerState& state, std::string_view name, Writer writer);
  PlayerPropertyBase(const PlayerPropertyBase&) = delete;
  ~PlayerPropertyBase() = default;
  bool MayWrite() const;
  void Changed();

  PlayerState& m_state;

 private:
  friend class PlayerState;
  // Reads the value from the member's property. Sets 0 or "" if the property is missing or has another type.
  virtual void Take(const RoomValue* told) = 0;
  virtual RoomValue Value() const = 0;

  const std::string_view m_name;
  const Writer m_writer;
  bool m_isDirty = false;
};

/// A value of one side of the battle. It is stored in the properties of the side's room member, and cached
/// here. A new value applies here at once and is sent at the end of the step. It is ignored if only another
/// client may write the property.
template <class T>
class PlayerProperty final : public PlayerPropertyBase {
 public:
  PlayerProperty(PlayerState& state, const PropertyKey<T>& told)
      : PlayerPropertyBase(state, told, told.writer), m_limits(told.limits) {}
  operator const T&() const { return m_value; }
  PlayerProperty& operator=(T value) {
    if (!MayWrite()) return *this;
    m_value = std::move(value);
    Changed();
    return *this;
  }
  PlayerProperty& operator+=(T value) requires std::is_arithmetic_v<T> { return *this = m_value + value; }
  PlayerProperty& operator-=(T value) requires std::is_arithmetic_v<T> { return *this = m_value - value; }

 private:
  void Take(const RoomValue* told) override;
  RoomValue Value() const override;
  T m_value{};
  [[no_unique_address]] const Limits<T> m_limits;
};

/// One value for each hand slot, row, column or type of boss.
template <class T, std::size_t N>
class PlayerPropertyList {
 public:
  PlayerPropertyList(PlayerState& state, const std::array<PropertyKey<T>, N>& told)
      : PlayerPropertyList(state, told, std::make_index_sequence<N>()) {}
  PlayerProperty<T>& operator[](int place) { return m_all[static_cast<std::size_t>(place)]; }
  /// Returns 0 for an invalid index.
  T At(int place) const {
    return place >= 0 && place < int{N} ? T{m_all[static_cast<std::size_t>(place)]} : T{};
  }
  static constexpr bool Has(int place) { return place >= 0 && place < int{N}; }

 private:
  template <std::size_t... I>
  PlayerPropertyList(PlayerState& state, const std::array<PropertyKey<T>, N>& told, std::index_sequence<I...>)
      : m_all{PlayerProperty<T>(state, told[I])...} {}
  std::array<PlayerProperty<T>, N> m_all;
};

}  // namespace Viza
