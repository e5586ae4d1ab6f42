#include "services/functions/server_functions.h"

#include <algorithm>

#include "engine/device/encoding.h"
#include "services/request_json.h"

namespace Viza {

static auto& GetFunctionTable() {
  static std::unordered_map<std::string_view, ServerFunctions::Function> table;  // filled before main() runs
  return table;
}

static auto& GetCallTypesTable() {
  static std::map<std::string_view, CallTypes> table;
  return table;
}

const std::map<std::string_view, CallTypes>& ServerFunctions::GetCallTypes() { return GetCallTypesTable(); }

bool ServerFunctions::Add(std::string_view name, const CallTypes& callTypes, Function function) {
  GetCallTypesTable().emplace(name, callTypes);
  return GetFunctionTable().emplace(name, std::move(function)).second;
}

const ServerFunctions::Function* ServerFunctions::Find(std::string_view name) {
  const auto entry = GetFunctionTable().find(name);
  return entry == GetFunctionTable().end() ? nullptr : &entry->second;
}

std::optional<JsonValue> DecodeParameters(const JsonObject& functionParameter) {
  auto inner = FromBase64(functionParameter.Get<std::string>("param"));
  if (!inner) return std::nullopt;
  std::ranges::reverse(*inner);
  const auto text = FromBase64(*inner);
  if (!text) return std::nullopt;
  ParsedJson parsed = ParseRequest(*text);
  if (!parsed.problem.empty() || !std::holds_alternative<JsonObject>(parsed.value)) return std::nullopt;
  return std::move(parsed.value);
}

}  // namespace Viza
