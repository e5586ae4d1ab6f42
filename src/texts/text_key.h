#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

namespace Viza {

/// Identifies a text of the game. Every language table has one row per key. A new key recompiles all files
/// that include this header. So if possible, include the header of a topic instead, such as texts/shop.h.
enum class TextKey : std::uint16_t {
#define KEY(name) name,
#define INNER(name) name,
#define VALUE(enumeration, value) enumeration##_##value,
#define FIELD(enumeration, value, field) enumeration##_##value##_##field,
#include "texts/keys.inc"
  End  // the number of keys
};

inline constexpr auto kTextKeyCount = static_cast<std::size_t>(TextKey::End);

extern const std::string_view kTextKeyNames[kTextKeyCount];

namespace Texts {
/// Returns the text in the current language.
std::string_view Get(TextKey key);
}  // namespace Texts

}  // namespace Viza
