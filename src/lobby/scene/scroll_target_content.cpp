#include "lobby/scene/scroll_target_content.h"

#include "lobby/scene/base_panel.h"

namespace Viza {

REGISTER_COMPONENT(PanelContent);

void ScrollTargetContent::OnCreated() {
  const SceneObject* parent = Object().Parent();
  basePanel = parent ? parent->GetHereOrAbove<BasePanel>() : nullptr;
  if (basePanel) basePanel->BindPanelContents(*this);
}

}  // namespace Viza
