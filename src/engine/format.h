#pragma once

#include <chrono>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "engine/describe.h"

namespace Engine {

/// An argument of Format(): a text, a number, a bool, a time span or an enumeration value. Bools are written
/// as True or False, enumeration values as their names.
class FormatArgument {
 public:
  template <std::convertible_to<std::string_view> T>
  FormatArgument(const T& text) : m_value(std::string_view(text)) {}
  template <std::integral T>
  requires(!std::same_as<T, bool> && !std::same_as<T, char>)
  FormatArgument(T number) : m_value(ToWholeNumber(number)) {}
  template <std::same_as<bool> T>
  FormatArgument(T flag) : m_value(std::string_view(flag ? "True" : "False")) {}
  FormatArgument(float number) : m_value(number) {}
  FormatArgument(double number) : m_value(number) {}
  template <class Rep, class Period>
  FormatArgument(std::chrono::duration<Rep, Period> span)
      : m_value(std::chrono::duration_cast<std::chrono::seconds>(span)) {}
  template <class E>
  requires std::is_enum_v<E>
  FormatArgument(E value) {
    if (const std::string_view name = NameOf(value); !name.empty())
      m_value = name;
    else
      m_value = ToWholeNumber(static_cast<std::underlying_type_t<E>>(value));
  }

  void AppendTo(std::string& text, std::string_view format) const;

 private:
  struct WholeNumber {
    std::uint64_t magnitude;
    bool isNegative;
  };
  template <class T>
  static WholeNumber ToWholeNumber(T number) {
    const auto bits = static_cast<std::uint64_t>(number);
    return number < 0 ? WholeNumber{0 - bits, true} : WholeNumber{bits, false};
  }

  std::variant<std::string_view, WholeNumber, float, double, std::chrono::seconds> m_value;
};

/// Fills in the items {0}, {1:N0} and so on of a pattern. Never fails: an item without an argument remains in
/// the text.
std::string FormatWith(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

/// Fills in the items of a pattern. Numbers look the same in every language. Supported formats: N0 (","
/// between thousands), F2 (two decimals), D6 (leading zeros), digits such as 00, 0.0 and #0.###, and hh:mm:ss
/// for time spans.
template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments) {
  return FormatWith(pattern, {FormatArgument(arguments)...});
}

/// Formats a single value: ToText(1234, "N0") returns "1,234".
std::string ToText(FormatArgument value, std::string_view format = {});

}  // namespace Engine
