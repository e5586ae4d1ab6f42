#include "core/components/activation_developer_mode.h"

#include "rules/global_common.h"

namespace Viza {

REGISTER_COMPONENT(ActivationDeveloperMode);

void ActivationDeveloperMode::OnCreated() {
  if (!activeTarget) activeTarget = &Object();
  GlobalCommon::EnableDeveloperMode->Add(this, &ActivationDeveloperMode::OnEnableDeveloperMode);
  OnEnableDeveloperMode(GlobalCommon::DeveloperMode);
}

void ActivationDeveloperMode::OnEnableDeveloperMode(bool isOn) {
  if (activeTarget) activeTarget->SetActive(isOn && !GlobalCommon::production);
}

}  // namespace Viza
