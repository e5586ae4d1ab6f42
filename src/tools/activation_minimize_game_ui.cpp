#include "engine/component_type.h"
#include "engine/scene_object.h"
#include "rules/global_common.h"

namespace Viza {

/// On what a developer may take out of the way before a test battle, to see more of the boards.
class ActivationMinimizeGameUI : public Component {
 public:
  void OnCreated() override {
    if (GlobalCommon::MinimizeGameUI && !GlobalCommon::production) Object().SetActive(false);
  }
  COMPONENT(ActivationMinimizeGameUI, Component)
};
REGISTER_COMPONENT(ActivationMinimizeGameUI);

}  // namespace Viza
