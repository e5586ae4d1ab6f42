#pragma once
#include "engine/json.h"

namespace Engine {

/// A text of a file that people write. Throws when it is no JSON.
JsonValue ParseStrictly(std::string_view text, const std::string& file);
/// Throws when a reader has found problems, or the text names members that its record doesn't have.
void ExpectUnderstood(const JsonValue& text, const JsonValue& record, const JsonProblems& problems,
                      const std::string& file);

/// Reads a file that people write. Other readers skip what they don't understand, and a misspelt price would
/// be none: this one throws a line with the file, the place and what was expected there.
template <class T>
void FillStrictly(T& value, std::string_view text, const std::string& file) {
  const JsonValue json = ParseStrictly(text, file);
  JsonProblems problems;
  ReadJsonMember("", JsonTypeOf<T>::type, json, &value, problems);
  ExpectUnderstood(json, ToJson(value), problems, file);
}

template <class T>
T ReadStrictly(std::string_view text, const std::string& file) {
  T value{};
  FillStrictly(value, text, file);
  return value;
}

}  // namespace Engine
