#pragma once
#include "engine/json_type.h"

// Reads and writes described records as JSON, and also single values, vectors and maps.
//
// Members can be numbers, bool, std::string, described enumerations and records, std::vector, std::optional,
// OrderedMap (with strings, integers or enumerations as keys), and JsonValue or JsonObject for any content.
// An absent std::optional is written as null. When reading, unknown members are ignored. A null resets a
// std::optional or a JsonValue, and leaves other members unchanged.

namespace Engine {

/// Reads into an existing value. Members that are missing in the text keep their values. Nested records are
/// filled in the same way, while lists and maps are replaced. Returns the problems with the parts that
/// couldn't be read.
template <class T>
JsonProblems FillFromJson(T& value, std::string_view text) {
  const ParsedJson parsed = ParseJson(text);
  JsonProblems problems;
  if (!parsed.problem.empty()) problems.push_back(parsed.problem);
  ReadJsonMember("", JsonTypeOf<T>::type, parsed.value, &value, problems);
  return problems;
}

/// Returns a new value read from a JSON value, or nullopt if any part of it couldn't be read.
template <class T>
std::optional<T> FromJson(const JsonValue& json, std::string* problem = nullptr) {
  T value{};
  JsonProblems problems;
  ReadJsonMember("", JsonTypeOf<T>::type, json, &value, problems);
  if (problems.empty()) return value;
  if (problem) *problem = problems.front();
  return std::nullopt;
}

/// Returns a new value read from a text, or nullopt if any part of it couldn't be read.
template <class T>
std::optional<T> ReadJson(std::string_view text, std::string* problem = nullptr) {
  const ParsedJson parsed = ParseJson(text);
  if (parsed.problem.empty()) return FromJson<T>(parsed.value, problem);
  if (problem) *problem = parsed.problem;
  return std::nullopt;
}

/// Converts a value to JSON that can be inspected or extended. A record becomes a JsonObject.
template <class T>
JsonValue ToJson(const T& value, JsonEnumFormat enumFormat = JsonEnumFormat::Names) {
  return JsonTypeOf<T>::type.Write(&value, enumFormat);
}

/// Returns the value as compact text, with its members in the order of their description.
template <class T>
std::string WriteJson(const T& value, JsonEnumFormat enumFormat = JsonEnumFormat::Names) {
  return WriteJsonText(ToJson(value, enumFormat));
}

template <class T>
T JsonObject::Get(std::string_view name, T defaultValue) const {
  const JsonValue* value = Find(name);
  return value ? FromJson<T>(*value).value_or(std::move(defaultValue)) : std::move(defaultValue);
}

}  // namespace Engine
