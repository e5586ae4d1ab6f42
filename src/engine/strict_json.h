#pragma once
#include <filesystem>
#include <stdexcept>

#include "engine/device/whole_file.h"
#include "engine/json.h"

namespace Engine {

/// Names of members that a file may omit anywhere, although their defaults aren't empty.
using OptionalMembers = std::vector<std::string_view>;
inline const OptionalMembers kAllMembersOptional{"*"};

/// Parses the text of a file written by people. Throws if it isn't valid JSON.
JsonValue ParseStrictly(std::string_view text, const std::string& file);
/// Replaces integers by real numbers. Enumerations then reject numbers that don't belong to a value.
JsonValue IntegersToReals(JsonValue json);
/// Throws if `problems` isn't empty, or if `text` has unknown or missing members, or an unexpected null. A
/// member may be missing if its default is null, false or empty, or if `optionalMembers` lists it.
void ThrowIfInvalid(const JsonValue& text, const JsonValue& record, const JsonProblems& problems,
                    const OptionalMembers& optionalMembers, const std::string& file);

/// Reads the text of a file written by people. Throws an error with the file and the place if the text has a
/// mistake. The functions in json.h would ignore a misspelt member, and a price would then stay 0.
template <class T>
void ReadStrictlyInto(T& value, std::string_view text, const std::string& file,
                      const OptionalMembers& optionalMembers = {}) {
  const JsonValue json = IntegersToReals(ParseStrictly(text, file));
  JsonProblems problems;
  ReadJsonMember("", JsonTypeOf<T>::type, json, &value, problems);
  ThrowIfInvalid(json, ToJson(value), problems, optionalMembers, file);
}

template <class T>
T ReadStrictly(std::string_view text, const std::string& file, const OptionalMembers& optionalMembers = {}) {
  T value{};
  ReadStrictlyInto(value, text, file, optionalMembers);
  return value;
}

template <class T>
void ReadFileStrictly(T& table, const std::filesystem::path& path,
                      const OptionalMembers& optionalMembers = {}) {
  table = ReadStrictly<T>(ReadWholeFile(path).value_or(""), path.string(), optionalMembers);
}

/// Throws an error like those of ReadStrictly if `isValid` is false. For rules that only the caller knows.
/// `location` begins with the file's name.
inline void RequireValid(bool isValid, const std::string& location, std::string_view expected) {
  if (!isValid) throw std::runtime_error(location + ": expected " + std::string(expected));
}

}  // namespace Engine
