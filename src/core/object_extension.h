#pragma once
#include <string_view>
#include <utility>

#include "engine/json.h"

/// Turns described records into ordered maps from name to value, as requests to the server need them.
namespace Viza::ObjectExtension {

inline JsonObject ToDictionary() { return {}; }
template <class Record>
JsonObject ToDictionary(const Record& record) {
  return std::get<JsonObject>(ToJson(record));
}

/// The record's members and one more at the end. Throws when the name is there already.
template <class Record>
JsonObject AddProperty(const Record& record, std::string_view name, JsonValue value) {
  JsonObject members = ToDictionary(record);
  members.Add(name, std::move(value));
  return members;
}

}  // namespace Viza::ObjectExtension
