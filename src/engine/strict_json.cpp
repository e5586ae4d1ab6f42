#include "engine/strict_json.h"

#include <algorithm>
#include <stdexcept>

namespace Engine {

JsonValue ParseStrictly(std::string_view text, const std::string& file) {
  ParsedJson parsed = ParseJson(text);
  if (!parsed.problem.empty()) throw std::runtime_error(file + ": " + parsed.problem);
  return std::move(parsed.value);
}

JsonValue IntegersToReals(JsonValue json) {
  if (const auto* whole = std::get_if<std::int64_t>(&json)) return static_cast<double>(*whole);
  if (auto* list = std::get_if<JsonList>(&json))
    for (JsonValue& entry : *list) entry = IntegersToReals(std::move(entry));
  if (auto* object = std::get_if<JsonObject>(&json))
    for (auto& [name, value] : object->members) value = IntegersToReals(std::move(value));
  return json;
}

static std::string NamesOf(const JsonObject& object) {
  std::string names;
  for (const auto& [name, value] : object.members) names += (names.empty() ? "" : ", ") + name;
  return names;
}

/// Whether the text may omit a member with this value. Numbers never count as empty: a missing price could be
/// a mistake.
static bool IsEmptyOrFalse(const JsonValue& value) {
  const std::string text = WriteJsonText(value);
  return text == "null" || text == "false" || text == "\"\"" || text == "[]" || text == "{}";
}

/// Compares a file's JSON with `record`, the JSON of the record that was read from it. Returns a description
/// of the first mistake with its place, or an empty string.
static std::string FindMistake(const JsonValue& text, const JsonValue& record,
                               const OptionalMembers& optionalMembers) {
  const auto within = [](const std::string& name, const std::string& problem) {
    return problem.empty() ? "" : name + (problem.starts_with(':') ? "" : ".") + problem;
  };
  if (text.IsNull() && !record.IsNull()) return ": expected a value, not null";
  if (const auto* object = std::get_if<JsonObject>(&text)) {
    const auto* known = std::get_if<JsonObject>(&record);
    if (!known) return "";  // there are no members to compare with
    for (const auto& [name, value] : object->members) {
      const JsonValue* member = known->Find(name);
      const std::string problem = member ? FindMistake(value, *member, optionalMembers)
                                         : ": unknown key, expected one of " + NamesOf(*known);
      if (!problem.empty()) return within(name, problem);
    }
    for (const auto& [name, value] : known->members)
      if (!object->Find(name) && !IsEmptyOrFalse(value) && std::ranges::count(optionalMembers, name) == 0 &&
          optionalMembers != kAllMembersOptional)
        return ": " + name + " is missing";
  } else if (const auto* list = std::get_if<JsonList>(&text)) {
    const auto* entries = std::get_if<JsonList>(&record);
    for (std::size_t i = 0; entries && i < std::min(list->size(), entries->size()); ++i)
      if (const std::string problem = FindMistake((*list)[i], (*entries)[i], optionalMembers);
          !problem.empty())
        return within(std::to_string(i), problem);
  }
  return "";
}

void ThrowIfInvalid(const JsonValue& text, const JsonValue& record, const JsonProblems& problems,
                    const OptionalMembers& optionalMembers, const std::string& file) {
  const std::string problem =
      problems.empty() ? FindMistake(text, record, optionalMembers) : problems.front();
  if (!problem.empty()) throw std::runtime_error(file + (problem.starts_with(':') ? "" : ": ") + problem);
}

}  // namespace Engine
