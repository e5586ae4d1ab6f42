#pragma once
#include <filesystem>
#include <stdexcept>

#include "engine/device/whole_file.h"
#include "engine/json.h"

namespace Engine {

/// Names of members that a file may omit anywhere, although their defaults aren't empty.
using MayLack = std::vector<std::string_view>;
inline const MayLack kMayLackAll{"*"};

/// Parses the text of a file written by people. Throws if it isn't valid JSON.
JsonValue ParseStrictly(std::string_view text, const std::string& file);
/// Replaces integers by real numbers. Enumerations then reject numbers that don't belong to a value.
JsonValue WithReals(JsonValue json);
/// Throws if `problems` isn't empty, or if `text` has unknown or missing members, or an unexpected null. A
/// member may be missing if its default is null, false or empty, or if `mayLack` lists it.
void ExpectUnderstood(const JsonValue& text, const JsonValue& record, const JsonProblems& problems,
                      const MayLack& mayLack, const std::string& file);

/// Reads the text of a file written by people. Throws an error with the file and the place if the text has a
/// mistake. The functions in json.h would ignore a misspelt member, and a price would then stay 0.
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

template <class T>
void ReadTable(T& table, const std::filesystem::path& path, const MayLack& mayLack = {}) {
  table = ReadStrictly<T>(ReadWholeFile(path).value_or(""), path.string(), mayLack);
}

/// Throws an error like those of ReadStrictly if `holds` is false. For rules that only the caller knows.
/// `place` begins with the file's name.
inline void RequireValid(bool holds, const std::string& place, std::string_view expected) {
  if (!holds) throw std::runtime_error(place + ": expected " + std::string(expected));
}

}  // namespace Engine
