#pragma once
#include <initializer_list>
#include <string_view>
#include <vector>

#include "engine/in_game.h"

namespace Engine {

/// A number that changes smoothly from key to key; before the first and after the last it stands still.
///
/// It never leaves the range of two neighbouring keys, and is level at both ends and at each turn: "0 0, 1 1"
/// starts and stops gently.
class Curve {
 public:
  struct Key {
    float at = 0;  // a share of the way, or seconds: as its user says
    float value = 0;
  };
  Curve() = default;  // 0 everywhere
  Curve(std::initializer_list<Key> keys) : Curve(std::vector<Key>(keys)) {}
  /// Throws when the keys are not in order.
  explicit Curve(std::vector<Key> keys);
  /// For templates: "0 0, 0.7 1.1, 1 1". With "straight" before the first key it runs in straight lines.
  static Curve FromText(std::string_view text);

  float operator()(float at) const;

 private:
  std::vector<Key> m_keys;
  std::vector<float> m_slopes;  // at the keys; none: straight lines
};

}  // namespace Engine
