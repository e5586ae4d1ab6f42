#pragma once
#include <array>
#include <string_view>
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
  bool CanWrite() const;
  void MarkChanged();

  PlayerState& m_state;

 private:
  friend class PlayerState;
  // Reads the value from the member's property. Sets 0 or "" if the property is missing or has another type.
  virtual void ApplyReceived(const RoomValue* received) = 0;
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
  PlayerProperty(PlayerState& state, const PropertyKey<T>& key)
      : PlayerPropertyBase(state, key, key.writer), m_limits(key.limits) {}
  operator const T&() const { return m_value; }
  PlayerProperty& operator=(T value) {
    if (!CanWrite()) return *this;
    m_value = std::move(value);
    MarkChanged();
    return *this;
  }
  PlayerProperty& operator+=(const T& value) { return *this = m_value + value; }

 private:
  void ApplyReceived(const RoomValue* received) override;
  RoomValue Value() const override;
  T m_value{};
  [[no_unique_address]] const Limits<T> m_limits;
};

/// One value for each hand slot, row, column or type of boss.
template <class T, std::size_t N>
class PlayerPropertyList {
 public:
  PlayerPropertyList(PlayerState& state, const std::array<PropertyKey<T>, N>& keys)
      : PlayerPropertyList(state, keys, std::make_index_sequence<N>()) {}
  PlayerProperty<T>& operator[](int index) { return m_properties[static_cast<std::size_t>(index)]; }
  /// Returns 0 for an invalid index.
  T At(int index) const {
    return index >= 0 && index < int{N} ? T{m_properties[static_cast<std::size_t>(index)]} : T{};
  }
  static constexpr bool IsValidIndex(int index) { return index >= 0 && index < int{N}; }

 private:
  template <std::size_t... I>
  PlayerPropertyList(PlayerState& state, const std::array<PropertyKey<T>, N>& keys, std::index_sequence<I...>)
      : m_properties{PlayerProperty<T>(state, keys[I])...} {}
  std::array<PlayerProperty<T>, N> m_properties;
};

}  // namespace Viza
