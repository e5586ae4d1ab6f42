#include <memory>
#include <stdexcept>

#include "engine/component_type.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "engine/world.h"

namespace Engine {

/// Copies a tree in three passes: creates objects and components, copies their fields, and resets
/// m_counterpart.
struct TreeCopier {
  static SceneObject* CreateObjects(const SceneObject& from) {
    auto* to = new SceneObject(from.name);
    to->tag = from.tag;
    to->depth = from.depth;
    to->rotation = from.rotation;
    to->scale = from.scale;
    to->m_position = from.m_position;
    if (from.m_rect) to->m_rect = std::make_unique<Rect>(*from.m_rect);
    to->m_isSelfActive = from.m_isSelfActive;
    from.m_counterpart = to;
    to->m_components.reserve(from.m_components.size());
    for (const Component* component : from.m_components) {
      const ComponentType& type = TypeOf(*component);
      Component* made = type.make();
      made->m_type = &type;
      if (!component->IsEnabled()) made->m_flags = 0;
      component->m_counterpart = made;
      to->Attach(made, component->m_hooks);
    }
    to->m_children.reserve(from.m_children.size());
    for (const SceneObject* child : from.m_children) {
      SceneObject* made = CreateObjects(*child);
      made->m_parent = to;
      to->m_children.push_back(made);
    }
    return to;
  }

  static void CopyFields(const SceneObject& from) {
    for (Component* component : from.m_components) {
      auto& to = static_cast<Component&>(*component->m_counterpart);
      for (const Field& field : to.m_type->fields)
        field.functions->copy(field.addressIn(*component), field.addressIn(to));
    }
    for (const SceneObject* child : from.m_children) CopyFields(*child);
  }

  static void ClearCounterparts(const SceneObject& from) {
    from.m_counterpart = nullptr;
    for (const Component* component : from.m_components) component->m_counterpart = nullptr;
    for (const SceneObject* child : from.m_children) ClearCounterparts(*child);
  }

  static const ComponentType& TypeOf(const Component& component) {
    if (component.m_type) return *component.m_type;
    const ComponentType* type = ComponentType::Of(component);  // the component was added in code
    if (!type)
      throw std::runtime_error("REGISTER_COMPONENT is missing for " +
                               std::string(ClassName(typeid(component))));
    return *type;
  }

  static SceneObject& Copy(const SceneObject& from) {
    SceneObject* to = CreateObjects(from);
    CopyFields(from);
    ClearCounterparts(from);
    return *to;
  }
};

SceneObject& CopyTemplate(std::string_view name) { return TreeCopier::Copy(GetTemplate(name)); }

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent) {
  SceneObject& copy = TreeCopier::Copy(original);
  copy.SetParent(parent);
  return copy;
}
SceneObject& Instantiate(std::string_view templateName, SceneObject* parent) {
  return Instantiate(GetTemplate(templateName), parent);
}

}  // namespace Engine
