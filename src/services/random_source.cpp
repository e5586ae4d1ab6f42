#include "services/random_source.h"

#include <cstring>

#include "engine/device/crypto.h"
#include "services/secrets.h"

namespace Viza {

std::string RandomSource::GetBytes(std::size_t count) {
  if (!m_seededGenerator) return Crypto::RandomBytes(count);
  std::string bytes;
  while (count-- > 0) bytes += static_cast<char>((*m_seededGenerator)() >> 24);
  return bytes;
}

std::uint32_t RandomSource::Below(std::uint32_t limit) {
  // Numbers that aren't below `even` are drawn again. Otherwise small results would be likelier.
  const std::uint32_t even = UINT32_MAX - UINT32_MAX % limit;
  std::uint32_t number = 0;
  do {
    std::memcpy(&number, GetBytes(sizeof number).data(), sizeof number);
  } while (number >= even);
  return number % limit;
}

}  // namespace Viza
