#include "online/platform/provider_keys.h"

#include <algorithm>

#include "engine/device/crypto.h"
#include "engine/device/data_files.h"
#include "engine/device/encoding.h"
#include "engine/json.h"

namespace Viza {

using Keys = OrderedMap<std::string, std::string>;

static constexpr std::string_view kKeysFile = "sign-ins.json";
static constexpr std::size_t kKeyLength = 32;

/// Returns the keys in the file. Reads the file at each use, because the player may have copied it from
/// another machine meanwhile. A damaged file is renamed instead of overwritten, because lost keys can't be
/// created again.
static Keys ReadKeys() {
  std::string problem = "it cannot be read";
  const auto text = DataFiles::Read(kKeysFile);
  const auto keys = text ? ReadJson<Keys>(*text, &problem) : std::nullopt;
  const auto isValidKey = [](const auto& entry) {
    return FromBase64(entry.second).value_or("").size() == kKeyLength;
  };
  if (keys && std::ranges::all_of(*keys, isValidKey)) return *keys;
  DataFiles::RenameDamaged(kKeysFile, keys ? "some entries are not valid keys" : problem);
  return {};
}

std::optional<std::string> FindPrivateKey(std::string_view provider) {
  const Keys keys = ReadKeys();
  const std::string* text = keys.Find(std::string(provider));
  return text ? FromBase64(*text) : std::nullopt;
}

std::optional<std::string> EnsurePrivateKey(std::string_view provider) {
  if (const auto key = FindPrivateKey(provider)) return key;
  Keys keys = ReadKeys();
  std::string key = Crypto::RandomBytes(kKeyLength);
  keys[std::string(provider)] = ToBase64(key);
  return DataFiles::Write(kKeysFile, WriteJson(keys)) ? std::optional(key) : std::nullopt;
}

}  // namespace Viza
