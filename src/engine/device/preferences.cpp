/*
 * Gives typed access to the values in the current world's "preferences.json". Setters widen
 * numbers to the types that the getters look for, and ValueFile does the storing and saving.
 */
#include "engine/device/preferences.h"

#include <utility>

#include "engine/device/value_file.h"
#include "engine/world.h"

namespace Engine::Preferences {
namespace {

struct PreferencesFile : ValueFile {
  PreferencesFile() : ValueFile("preferences.json") {}
};
const PerWorld<PreferencesFile> s_preferences;

// Returns null both for a missing key and for a value of another type, so the getters need only
// one check.
template <class T>
const T* Find(std::string_view key) {
  const JsonValue* value = s_preferences->Find(key);
  return value ? std::get_if<T>(value) : nullptr;
}

}  // namespace

std::int32_t GetInt(std::string_view key, std::int32_t defaultValue) {
  const auto* value = Find<std::int64_t>(key);
  // A number that doesn't fit gives the default instead of a wrapped one: 3000000000 would
  // otherwise turn negative.
  return value && std::in_range<std::int32_t>(*value) ? static_cast<std::int32_t>(*value) : defaultValue;
}

// Only a double is accepted. A value stored with SetInt() is an std::int64_t, so this returns the
// default for it.
float GetFloat(std::string_view key, float defaultValue) {
  const auto* value = Find<double>(key);
  return value ? static_cast<float>(*value) : defaultValue;
}

std::string GetText(std::string_view key, std::string_view defaultValue) {
  const auto* value = Find<std::string>(key);
  return value ? *value : std::string(defaultValue);
}

void SetInt(std::string_view key, std::int32_t value) { s_preferences->Set(key, std::int64_t{value}); }
void SetFloat(std::string_view key, float value) { s_preferences->Set(key, double{value}); }
void SetText(std::string_view key, std::string_view value) { s_preferences->Set(key, std::string(value)); }

void Delete(std::string_view key) { s_preferences->Remove(key); }
void Save() { s_preferences->Save(); }

}  // namespace Engine::Preferences
