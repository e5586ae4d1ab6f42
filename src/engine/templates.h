#pragma once
#include <string>
#include <string_view>

namespace Engine {

class SceneObject;

/// A field that names a template. A name without a template is an error when the field is read.
struct TemplateName {
  std::string name;
};

/// The inactive original of a template, built at first use in each world from assets/templates/NAME.xml.
/// Whatever is wrong in it throws here, with file, line and cause. Changing it changes later copies.
SceneObject& Template(std::string_view name);
bool HasTemplate(std::string_view name);
/// A template of this world that has no file.
void AddTemplate(std::string_view name, std::string xml);

/// A copy with its own components: references within the tree lead to the copies, others stay.
/// It goes below the parent, or into the active scene, and is active there if the original's own flag says
/// so.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
SceneObject& Instantiate(std::string_view templateName, SceneObject* parent = nullptr);

/// A copy that is in no scene yet.
SceneObject& CopyTemplate(std::string_view name);

}  // namespace Engine
