#pragma once
#include <algorithm>
#include <string_view>

#include "engine/json.h"

namespace Viza {

/// Whether some object or list in it has more members than any request needs. Each can cost a question to the
/// database, and names of equal hash would take minutes to put into a map.
inline bool HasTooManyMembers(const JsonValue& json) {
  constexpr std::size_t kMost = 500;
  if (const auto* list = std::get_if<JsonList>(&json))
    return list->size() > kMost || std::ranges::any_of(*list, HasTooManyMembers);
  const auto* object = std::get_if<JsonObject>(&json);
  return object && (object->members.size() > kMost ||
                    std::ranges::any_of(object->members, HasTooManyMembers, &JsonMember::value));
}

/// Takes the text of a request apart, which may come from a stranger.
inline ParsedJson ParseRequest(std::string_view text) {
  ParsedJson parsed = ParseJson(text);
  if (parsed.problem.empty() && HasTooManyMembers(parsed.value)) return {{}, "too many members"};
  return parsed;
}

}  // namespace Viza
