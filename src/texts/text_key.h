#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

namespace Viza {

/// Names one text of the game; every language table holds one row for each. A new text recompiles whoever
/// includes this, so screens include the texts of their themes instead.
enum class TextKey : std::uint16_t {
#define KEY(name) name,
#define INNER(name) name,
#define VALUE(enumeration, value) enumeration##_##value,
#define FIELD(enumeration, value, field) enumeration##_##value##_##field,
#include "texts/keys.inc"
  End  // not a text, but behind the last
};

inline constexpr auto kTextKeyCount = static_cast<std::size_t>(TextKey::End);

extern const std::string_view kTextKeyNames[kTextKeyCount];

namespace Texts {
/// In the current language.
std::string_view Get(TextKey key);
}  // namespace Texts

}  // namespace Viza
