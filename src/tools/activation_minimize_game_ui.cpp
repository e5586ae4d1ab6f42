#include "engine/component_type.h"
#include "engine/scene_object.h"
#include "rules/global_common.h"

namespace Viza {

/// Hides its object if a developer has turned on `MinimizeGameUI` before the battle, to see more of the
/// boards.
class ActivationMinimizeGameUI : public Component {
 public:
  void OnCreated() override {
    if (GlobalCommon::MinimizeGameUI && !GlobalCommon::production) Object().SetActive(false);
  }
  COMPONENT(ActivationMinimizeGameUI, Component)
};
REGISTER_COMPONENT(ActivationMinimizeGameUI);

}  // namespace Viza
