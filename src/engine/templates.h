#pragma once
#include <string>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

class SceneObject;

/// A component's field that contains the name of a template. Setting it in a template fails if there is no
/// template with that name.
struct TemplateName {
  std::string name;
  static TemplateName FromText(std::string_view text);
};

/// Returns a template's original object, which isn't in any scene. Each world creates it at first use from
/// assets/templates/NAME.xml. Throws with the line and the cause if there is a mistake in the file. Changes
/// to the original affect later copies.
SceneObject& GetTemplate(std::string_view name);
bool HasTemplate(std::string_view name);
/// Defines a template of this world by its XML text, so that the template needs no file.
void AddTemplate(std::string_view name, std::string xml);

/// Creates a copy below the parent, or in the active scene. References within the tree point to the copies;
/// others stay the same. The copy's IsSelfActive() is that of the original.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
SceneObject& Instantiate(std::string_view templateName, SceneObject* parent = nullptr);

/// Creates a copy that isn't in any scene yet.
SceneObject& CopyTemplate(std::string_view name);

}  // namespace Engine
