#pragma once
#include <string_view>
#include <utility>

#include "engine/json.h"

/// Converts structs described with Boost.Describe to JSON objects.
namespace Viza::ObjectExtension {

inline JsonObject ToDictionary() { return {}; }
template <class Record>
JsonObject ToDictionary(const Record& record) {
  return std::get<JsonObject>(ToJson(record));
}

/// Returns the record's members followed by one more. Throws if there is already one with this name.
template <class Record>
JsonObject AddProperty(const Record& record, std::string_view name, JsonValue value) {
  JsonObject members = ToDictionary(record);
  members.Add(name, std::move(value));
  return members;
}

}  // namespace Viza::ObjectExtension
