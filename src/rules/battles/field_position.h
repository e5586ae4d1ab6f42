#pragma once
#include <boost/container/static_vector.hpp>

#include "rules/constants/board.h"

namespace Viza {

/// A slot of a player's field: `x` is the row, `y` the column. King towers have a row outside the field.
struct FieldPosition {
  int x = 0;
  int y = 0;

  /// Returns the position as one number. `Parse` converts it back.
  constexpr int GetHashCode() const { return x * kRowFactor + y; }
  static constexpr FieldPosition Parse(int code) { return {code / kRowFactor, code % kRowFactor}; }

  static constexpr bool Validate(int x, int y) {
    return x >= 0 && x < Constants::vizaFieldRow && y >= 0 && y < Constants::vizaFieldColumn;
  }
  /// The neighbours inside a field of the maximum size, in this order: next row, previous row, previous
  /// column, next column.
  boost::container::static_vector<FieldPosition, 4> GetNSEW() const;

  constexpr bool operator==(const FieldPosition&) const = default;

 private:
  static constexpr int kRowFactor = 1000;
};

}  // namespace Viza
