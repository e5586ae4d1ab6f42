#include "engine/component_type.h"

#include <cxxabi.h>

#include <cstdlib>
#include <map>
#include <unordered_map>

namespace Engine {

// Filled before main(), and only read afterwards.
static std::map<std::string_view, ComponentType>& TypesByName() {
  static std::map<std::string_view, ComponentType> types;
  return types;
}
static std::unordered_map<const std::type_info*, const ComponentType*>& TypesByClass() {
  static std::unordered_map<const std::type_info*, const ComponentType*> types;
  return types;
}

bool ComponentType::Register(ComponentType type) {
  const auto [at, isNew] = TypesByName().emplace(type.name, std::move(type));
  TypesByClass()[at->second.type] = &at->second;
  return isNew;
}
const ComponentType* ComponentType::Find(std::string_view name) {
  const auto found = TypesByName().find(name);
  return found == TypesByName().end() ? nullptr : &found->second;
}
const ComponentType* ComponentType::Of(const Component& component) {
  const auto found = TypesByClass().find(&typeid(component));
  return found == TypesByClass().end() ? nullptr : found->second;
}

const Field* ComponentType::FindField(std::string_view field) const {
  for (const Field& one : fields)
    if (one.name == field) return &one;
  return nullptr;
}
const Operation* ComponentType::FindOperation(std::string_view operation) const {
  for (const Operation& one : operations)
    if (one.name == operation) return &one;
  return nullptr;
}

bool CallOperation(Component& component, std::string_view operation, const std::string& argument) {
  const ComponentType* type = ComponentType::Of(component);
  const Operation* found = type ? type->FindOperation(operation) : nullptr;
  if (found) found->call(component, argument);
  return found != nullptr;
}

void TemplateHandler::Call() const {
  if (Component* component = target.Get()) operation->call(*component, argument);
}

std::string_view ClassName(const std::type_info& type) {
  thread_local std::unordered_map<const std::type_info*, std::string> names;
  std::string& name = names[&type];
  if (name.empty()) {
    char* full = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    name = full ? full : type.name();
    std::free(full);
    const std::size_t colon = name.find_last_of(':');
    if (colon != name.npos) name.erase(0, colon + 1);
  }
  return name;
}

}  // namespace Engine
