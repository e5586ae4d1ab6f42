#pragma once

#include <string_view>

namespace Viza {

/// The texts of an enumeration's values in the current language: one text for each value, or a record.
/// A value without a text gives an empty one.
template <class E, class Text = std::string_view>
struct EnumTexts {
  bool Contains(E value) const;
  Text operator[](E value) const;
};

}  // namespace Viza
