#include "core/components/previews.h"

#include <set>

#include "engine/component_type.h"

namespace Viza {

static constexpr std::string_view kPreview = "Preview";

std::vector<std::string> PreviewsOf(const SceneObject& screen) {
  std::set<std::string> states{""};
  for (const Component* component : screen.Components())
    if (const ComponentType* type = ComponentType::Of(*component))
      for (const Operation& operation : type->operations)
        if (operation.name.starts_with(kPreview)) states.emplace(operation.name.substr(kPreview.size()));
  return {states.begin(), states.end()};
}

bool ShowPreview(const SceneObject& screen, const std::string& state) {
  bool isKnown = state.empty();
  for (Component* component : std::vector(screen.Components()))
    isKnown |= CallOperation(*component, std::string(kPreview) + state);
  return isKnown;
}

}  // namespace Viza
