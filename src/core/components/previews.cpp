#include "core/components/previews.h"

#include <set>

#include "engine/component_type.h"

namespace Viza {

static constexpr std::string_view kPreviewPrefix = "Preview";

std::vector<std::string> PreviewStatesOf(const SceneObject& screen) {
  std::set<std::string> states{""};
  for (const Component* component : screen.Components())
    if (const ComponentType* type = ComponentType::Of(*component))
      for (const Operation& operation : type->operations)
        if (operation.name.starts_with(kPreviewPrefix))
          states.emplace(operation.name.substr(kPreviewPrefix.size()));
  return {states.begin(), states.end()};
}

bool ShowPreview(const SceneObject& screen, const std::string& state) {
  bool isKnown = state.empty();
  for (Component* component : std::vector(screen.Components()))
    isKnown |= CallOperation(*component, std::string(kPreviewPrefix) + state);
  return isKnown;
}

}  // namespace Viza
