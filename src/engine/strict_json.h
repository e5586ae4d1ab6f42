#pragma once
#include <filesystem>
#include <stdexcept>

#include "engine/device/whole_file.h"
#include "engine/json.h"

namespace Engine {

/// The numbers, kinds and records that a text may leave out, wherever they stand.
using MayLack = std::vector<std::string_view>;
inline const MayLack kMayLackAll{"*"};

/// A text of a file that people write. Throws when it is no JSON.
JsonValue ParseStrictly(std::string_view text, const std::string& file);
/// With a real number in place of each whole one: of those only the numbers of known kinds are read as kinds.
JsonValue WithReals(JsonValue json);
/// Throws when a reader has found problems, or the text doesn't name what its record has, and nothing else.
void ExpectUnderstood(const JsonValue& text, const JsonValue& record, const JsonProblems& problems,
                      const MayLack& mayLack, const std::string& file);

/// Reads a file that people write. Other readers skip what they don't understand, and a misspelt price would
/// be none: this one throws a line with the file, the place and what was expected there.
template <class T>
void FillStrictly(T& value, std::string_view text, const std::string& file, const MayLack& mayLack = {}) {
  const JsonValue json = WithReals(ParseStrictly(text, file));
  JsonProblems problems;
  ReadJsonMember("", JsonTypeOf<T>::type, json, &value, problems);
  ExpectUnderstood(json, ToJson(value), problems, mayLack, file);
}

template <class T>
T ReadStrictly(std::string_view text, const std::string& file, const MayLack& mayLack = {}) {
  T value{};
  FillStrictly(value, text, file, mayLack);
  return value;
}

/// The same for a whole file.
template <class T>
void ReadTable(T& table, const std::filesystem::path& path, const MayLack& mayLack = {}) {
  table = ReadStrictly<T>(ReadWholeFile(path).value_or(""), path.string(), mayLack);
}

/// The same for what only the reader knows of a value. `place` begins with the file.
inline void ExpectMeant(bool holds, const std::string& place, std::string_view expected) {
  if (!holds) throw std::runtime_error(place + ": expected " + std::string(expected));
}

}  // namespace Engine
