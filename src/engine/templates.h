#pragma once
#include <string>
#include <string_view>

#include "engine/in_game.h"

namespace Engine {

class SceneObject;

/// A field that names a template. In a template a name without one is an error.
struct TemplateName {
  std::string name;
  static TemplateName FromText(std::string_view text);
};

/// The inactive original of a template, built at first use in each world from assets/templates/NAME.xml.
/// Whatever is wrong in it throws here, with file, line and cause. Changing it changes later copies.
SceneObject& Template(std::string_view name);
bool HasTemplate(std::string_view name);
/// A template of this world that has no file.
void AddTemplate(std::string_view name, std::string xml);

/// A copy with its own components: references within the tree lead to the copies, others stay.
/// It goes below the parent, or into the active scene. It is as active there as the original's own flag says.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
SceneObject& Instantiate(std::string_view templateName, SceneObject* parent = nullptr);

/// A copy that is in no scene yet.
SceneObject& CopyTemplate(std::string_view name);

}  // namespace Engine
