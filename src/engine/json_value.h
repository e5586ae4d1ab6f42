#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/in_game.h"

namespace Engine {

struct JsonValue;
struct JsonMember;
using JsonList = std::vector<JsonValue>;

/// The members of a JSON object in their order, for what has no record of its own.
class JsonObject {
 public:
  std::vector<JsonMember> members;

  /// The value of a member, or null when it is missing.
  const JsonValue* Find(std::string_view name) const;

  /// The value of a member as a T; the default when it is missing or of another type. In engine/json.h.
  template <class T>
  T Get(std::string_view name, T otherwise = {}) const;

  /// Adds a member at the end. Throws std::invalid_argument when the name is there already.
  void Add(std::string_view name, JsonValue value);

  bool operator==(const JsonObject&) const;
};

/// Any JSON value; std::monostate is null.
struct JsonValue
    : std::variant<std::monostate, bool, std::int64_t, float, double, std::string, JsonList, JsonObject> {
  using variant::variant;

  bool IsNull() const { return std::holds_alternative<std::monostate>(*this); }
  bool IsList() const { return std::holds_alternative<JsonList>(*this); }
};

struct JsonMember {
  std::string name;
  JsonValue value;

  bool operator==(const JsonMember&) const = default;
};

/// A text taken apart. With a problem, the value holds what stood before it.
struct ParsedJson {
  JsonValue value;
  std::string problem;
};

ParsedJson ParseJson(std::string_view text);

/// The value as compact text.
std::string WriteJsonText(const JsonValue& value);

}  // namespace Engine
