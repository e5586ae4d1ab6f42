#pragma once
#include <initializer_list>
#include <string_view>
#include <vector>

#include "engine/using_engine.h"

namespace Engine {

/// A number that changes from key to key. Before the first and after the last key it is constant.
///
/// Unless the keys are connected by straight lines, the curve is smooth. It stays between the values of
/// neighbouring keys, and is level at turning points and at both ends. For example, "0 0, 1 1" starts and
/// stops gently.
class Curve {
 public:
  struct Key {
    float at = 0;  // in seconds or as a fraction of a duration, depending on the use
    float value = 0;
  };
  Curve() = default;  // 0 everywhere
  Curve(std::initializer_list<Key> keys) : Curve(std::vector<Key>(keys)) {}
  /// Throws unless `at` increases from key to key.
  explicit Curve(std::vector<Key> keys);
  /// Reads the keys from a template: pairs of position and value, as in "0 0, 0.7 1.1, 1 1". If the text
  /// begins with "straight", straight lines connect the keys.
  static Curve FromText(std::string_view text);

  float operator()(float at) const;

 private:
  std::vector<Key> m_keys;
  std::vector<float> m_slopes;  // slope at each key; empty if straight lines connect the keys
};

}  // namespace Engine
