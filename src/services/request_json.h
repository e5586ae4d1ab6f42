#pragma once
#include <algorithm>
#include <string_view>

#include "engine/json.h"

namespace Viza {

/// Whether an object or list in `json` has more members than any request needs. Such a request could take
/// long, because each member can cost a database query. It is also slow to insert many names with equal
/// hashes into a map.
inline bool HasTooManyMembers(const JsonValue& json) {
  constexpr std::size_t kMaxMembers = 500;
  if (const auto* list = std::get_if<JsonList>(&json))
    return list->size() > kMaxMembers || std::ranges::any_of(*list, HasTooManyMembers);
  const auto* object = std::get_if<JsonObject>(&json);
  return object && (object->members.size() > kMaxMembers ||
                    std::ranges::any_of(object->members, HasTooManyMembers, &JsonMember::value));
}

/// Parses the text of a request, which may come from an untrusted client.
inline ParsedJson ParseRequest(std::string_view text) {
  ParsedJson parsed = ParseJson(text);
  if (parsed.problem.empty() && HasTooManyMembers(parsed.value))
    return {{}, "too many members in an object or list"};
  return parsed;
}

}  // namespace Viza
