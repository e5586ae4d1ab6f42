#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/using_engine.h"

namespace Engine {

struct JsonValue;
struct JsonMember;
using JsonList = std::vector<JsonValue>;

/// A JSON object. Its members keep their order.
class JsonObject {
 public:
  std::vector<JsonMember> members;

  /// Returns the value of a member, or nullptr if the member is missing.
  const JsonValue* Find(std::string_view name) const;

  /// Returns the value of a member as a T, or `defaultValue` if it is missing or can't be converted. A null
  /// is converted to T{}. Defined in engine/json.h.
  template <class T>
  T Get(std::string_view name, T defaultValue = {}) const;

  /// Adds a member at the end. Throws std::invalid_argument if the name exists already.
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

/// A parsed text. If ParseJson finds a problem, the value contains the part before it, without any unfinished
/// list.
struct ParsedJson {
  JsonValue value;
  std::string problem;
};

ParsedJson ParseJson(std::string_view text);

std::string WriteJsonText(const JsonValue& value);

}  // namespace Engine
