#include "services/secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <charconv>
#include <stdexcept>

#include "engine/device/crypto.h"
#include "engine/device/encoding.h"

namespace Viza {

static constexpr std::size_t kMaxTokenLength = 300;
static constexpr std::size_t kSignatureLength = 64;
static constexpr int kScryptCost = 14;  // 2^14 rounds; one hash takes tens of milliseconds

static const unsigned char* ToBytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
static unsigned char* ToBytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

static bool AreEqualInConstantTime(std::string_view a, std::string_view b) {
  return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

static std::string Sign(std::string_view key, std::string_view text) {
  std::string signature(EVP_MAX_MD_SIZE, '\0');
  unsigned length = 0;
  if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), ToBytes(text), text.size(),
            ToBytes(signature), &length))
    throw std::runtime_error("cannot sign the token");
  return ToHex(std::string_view(signature).substr(0, length));
}

std::string MakeToken(std::string_view key, std::string_view player, std::string_view application,
                      std::int64_t expiresAt) {
  std::string token = std::string(player) + '|' + std::string(application) + '|' + std::to_string(expiresAt);
  return token + '|' + Sign(key, token);
}

std::optional<std::string> CheckToken(std::string_view key, std::string_view token,
                                      std::string_view application, std::int64_t now) {
  if (token.size() > kMaxTokenLength || token.size() <= kSignatureLength) return std::nullopt;
  const std::string_view body = token.substr(0, token.size() - kSignatureLength - 1);
  if (!AreEqualInConstantTime(Sign(key, body), token.substr(body.size() + 1))) return std::nullopt;
  const std::size_t first = body.find('|'), last = body.rfind('|');
  std::int64_t expiresAt = 0;
  std::from_chars(body.data() + last + 1, body.data() + body.size(), expiresAt);
  if (first == last || body.substr(first + 1, last - first - 1) != application || expiresAt < now)
    return std::nullopt;
  return std::string(body.substr(0, first));
}

static std::string Scrypt(std::string_view password, std::string_view salt, int cost) {
  std::string hash(32, '\0');
  const std::uint64_t rounds = std::uint64_t{1} << cost;
  if (EVP_PBE_scrypt(password.data(), password.size(), ToBytes(salt), salt.size(), rounds, 8, 1,
                     2 * 128 * rounds * 8, ToBytes(hash), hash.size()) != 1)
    throw std::runtime_error("cannot hash the password");
  return hash;
}

std::string HashPassword(std::string_view password) {
  const std::string salt = Crypto::RandomBytes(16);
  return "scrypt$" + std::to_string(kScryptCost) + "$" + ToBase64(salt) + "$" +
         ToBase64(Scrypt(password, salt, kScryptCost));
}

bool CheckPassword(std::string_view password, std::string_view stored) {
  const std::size_t cost = stored.find('$'), salt = stored.find('$', cost + 1), hash = stored.rfind('$');
  if (cost == stored.npos || salt == stored.npos || salt == hash) return false;
  int power = 0;
  std::from_chars(stored.data() + cost + 1, stored.data() + salt, power);
  const auto saltBytes = FromBase64(stored.substr(salt + 1, hash - salt - 1));
  const auto expected = FromBase64(stored.substr(hash + 1));
  return saltBytes && expected && AreEqualInConstantTime(Scrypt(password, *saltBytes, power), *expected);
}

}  // namespace Viza
