#pragma once
#include "engine/json_type.h"

// Reads and writes described records, and vectors, maps and values of them, as JSON.
//
// Members can be numbers, bool, std::string, described enumerations and records, std::vector and OrderedMap
// (keys: text, whole number, enumeration). std::optional is the one way to say "absent"; it is written as
// null. Unknown members in a text are ignored; null leaves a member as it is, unless it can be absent.

namespace Engine {

/// Reads into a value that is there. Members in the text replace its own, absent ones stay; records within it
/// are filled in place, lists and maps replaced whole. Returns what could not be read, and was skipped.
template <class T>
JsonProblems FillFromJson(T& value, std::string_view text) {
  const ParsedJson parsed = ParseJson(text);
  JsonProblems problems;
  if (!parsed.problem.empty()) problems.push_back(parsed.problem);
  ReadJsonMember("", JsonTypeOf<T>::type, parsed.value, &value, problems);
  return problems;
}

/// A new value read from a JSON value; nothing when any part of it has the wrong type.
template <class T>
std::optional<T> FromJson(const JsonValue& json, std::string* problem = nullptr) {
  T value{};
  JsonProblems problems;
  ReadJsonMember("", JsonTypeOf<T>::type, json, &value, problems);
  if (problems.empty()) return value;
  if (problem) *problem = problems.front();
  return std::nullopt;
}

/// A new value read from a text; nothing when the text is no JSON or any part of it has the wrong type.
template <class T>
std::optional<T> ReadJson(std::string_view text, std::string* problem = nullptr) {
  const ParsedJson parsed = ParseJson(text);
  if (parsed.problem.empty()) return FromJson<T>(parsed.value, problem);
  if (problem) *problem = parsed.problem;
  return std::nullopt;
}

/// The value as JSON that can be looked at or extended: a record becomes a JsonObject.
template <class T>
JsonValue ToJson(const T& value, JsonEnums enums = JsonEnums::Names) {
  return JsonTypeOf<T>::type.Write(&value, enums);
}

/// The value as compact text, its members in the order of their description.
template <class T>
std::string WriteJson(const T& value, JsonEnums enums = JsonEnums::Names) {
  return WriteJsonText(ToJson(value, enums));
}

template <class T>
T JsonObject::Get(std::string_view name, T otherwise) const {
  const JsonValue* value = Find(name);
  return value ? FromJson<T>(*value).value_or(std::move(otherwise)) : std::move(otherwise);
}

}  // namespace Engine
