#include "engine/strict_json.h"

#include <stdexcept>

namespace Engine {

JsonValue ParseStrictly(std::string_view text, const std::string& file) {
  ParsedJson parsed = ParseJson(text);
  if (!parsed.problem.empty()) throw std::runtime_error(file + ": " + parsed.problem);
  return std::move(parsed.value);
}

static std::string NamesOf(const JsonObject& object) {
  std::string names;
  for (const auto& [name, value] : object.members) names += (names.empty() ? "" : ", ") + name;
  return names;
}

/// Where a text names what its record doesn't know, and what it could have named; else empty.
static std::string FindUnknown(const JsonValue& text, const JsonValue& record) {
  const auto within = [](const std::string& name, const std::string& problem) {
    return problem.empty() ? "" : name + (problem.starts_with(':') ? "" : ".") + problem;
  };
  if (const auto* object = std::get_if<JsonObject>(&text)) {
    const auto* known = std::get_if<JsonObject>(&record);
    if (!known) return "";  // an absent value
    for (const auto& [name, value] : object->members) {
      const JsonValue* member = known->Find(name);
      const std::string problem =
          member ? FindUnknown(value, *member) : ": expected one of " + NamesOf(*known);
      if (!problem.empty()) return within(name, problem);
    }
  } else if (const auto* list = std::get_if<JsonList>(&text)) {
    const auto* entries = std::get_if<JsonList>(&record);
    for (std::size_t i = 0; entries && i < std::min(list->size(), entries->size()); ++i)
      if (const std::string problem = FindUnknown((*list)[i], (*entries)[i]); !problem.empty())
        return within(std::to_string(i), problem);
  }
  return "";
}

void ExpectUnderstood(const JsonValue& text, const JsonValue& record, const JsonProblems& problems,
                      const std::string& file) {
  const std::string problem = problems.empty() ? FindUnknown(text, record) : problems.front();
  if (!problem.empty()) throw std::runtime_error(file + ": " + problem);
}

}  // namespace Engine
