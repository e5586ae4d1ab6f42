#pragma once
#include <algorithm>
#include <cstdint>
#include <string_view>

namespace Viza {

/// A hash of one or more texts. Always above 0.
class Fingerprint {
 public:
  Fingerprint& Add(std::string_view text) {
    for (const char letter : text) Mix(static_cast<unsigned char>(letter));
    Mix(256);  // marks the end of a text
    return *this;
  }
  std::int32_t ToPositiveInt() const { return std::max(static_cast<std::int32_t>(m_hash & 0x7fff'ffff), 1); }

 private:
  void Mix(std::uint32_t value) { m_hash = (m_hash ^ value) * 16'777'619; }
  std::uint32_t m_hash = 2'166'136'261;
};

}  // namespace Viza
