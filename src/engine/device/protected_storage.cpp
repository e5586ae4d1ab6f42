/*
 * Keeps texts by key in the current world's "protected.json", apart from the preferences. Set()
 * changes the value in the ValueFile and then saves it before returning.
 */
#include "engine/device/protected_storage.h"

#include "engine/device/value_file.h"
#include "engine/world.h"

namespace Engine::ProtectedStorage {
namespace {

struct ProtectedFile : ValueFile {
  ProtectedFile() : ValueFile("protected.json") {}
};
const PerWorld<ProtectedFile> s_protectedFile;

}  // namespace

std::string Get(std::string_view key, std::string_view defaultValue) {
  const JsonValue* value = s_protectedFile->Find(key);
  // A value that isn't text is treated like a missing key.
  const auto* text = value ? std::get_if<std::string>(value) : nullptr;
  return text ? *text : std::string(defaultValue);
}

void Set(std::string_view key, std::string_view value) {
  s_protectedFile->Set(key, std::string(value));
  s_protectedFile->Save();
}

}  // namespace Engine::ProtectedStorage
