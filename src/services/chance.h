#pragma once
#include <cstdint>
#include <optional>
#include <random>
#include <string>

namespace Viza {

/// Where the services' ids, names and draws come from: the system's randomness, or for tests a series that
/// repeats. Keys and salts never come from here.
class Chance {
 public:
  explicit Chance(std::optional<std::uint32_t> seed) {
    if (seed) m_series.emplace(*seed);
  }
  std::string Bytes(std::size_t count);
  /// 0 to limit - 1, all equally likely.
  std::uint32_t Below(std::uint32_t limit);

 private:
  std::optional<std::mt19937> m_series;
};

}  // namespace Viza
