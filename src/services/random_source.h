#pragma once
#include <cstdint>
#include <optional>
#include <random>
#include <string>

namespace Viza {

/// Random numbers for the server's ids, names and draws. With a seed, they come from a repeatable series, so
/// never use them for keys and salts.
class RandomSource {
 public:
  explicit RandomSource(std::optional<std::uint32_t> seed) {
    if (seed) m_seededGenerator.emplace(*seed);
  }
  std::string GetBytes(std::size_t count);
  /// A number from 0 to limit - 1, all equally likely.
  std::uint32_t Below(std::uint32_t limit);

 private:
  std::optional<std::mt19937> m_seededGenerator;
};

}  // namespace Viza
