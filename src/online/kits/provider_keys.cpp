/*
 * Returns a provider's private key from a JSON file that maps provider names to Base64 texts, and
 * makes and saves a random key if there is no usable one.
 */
#include "online/kits/provider_keys.h"

#include "engine/device/crypto.h"
#include "engine/device/data_files.h"
#include "engine/device/encoding.h"
#include "engine/json.h"

namespace Viza {

static constexpr std::string_view kFile = "sign-ins.json";
static constexpr std::size_t kKeyLength = 32;

std::optional<std::string> PrivateKeyAt(std::string_view provider) {
  using Keys = OrderedMap<std::string, std::string>;
  Keys keys = ReadJson<Keys>(DataFiles::Read(kFile).value_or("{}")).value_or(Keys());
  std::string& text = keys[std::string(provider)];
  // A text that doesn't decode to exactly 32 bytes is replaced by a new key.
  if (const auto key = FromBase64(text); key && key->size() == kKeyLength) return key;
  std::string key = Crypto::RandomBytes(kKeyLength);
  text = ToBase64(key);
  return DataFiles::Write(kFile, WriteJson(keys)) ? std::optional(key) : std::nullopt;
}

}  // namespace Viza
