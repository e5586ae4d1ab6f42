#include "battle/ui/wheel/wheel_controller.h"

#include "engine/format.h"
#include "engine/random_index.h"

namespace Viza {

REGISTER_COMPONENT(WheelController);

const std::vector<float> WheelController::multiFactors{3, 1.5f, 2,    1.5f, 2.5f, 1.5f,
                                                       2, 1.5f, 2.5f, 1.5f, 2,    1.5f};

void WheelController::OnStarted() {
  const auto onStart = [this] {
    Log("OnStartSpin");
    spinText->text = Format("Target = x{0}", wheelOfFortune->NextMultiFactor());
  };
  wheelOfFortune->SetWheel(multiFactors, onStart, [] { Log("OnEndSpin"); });
}

void WheelController::OnClick() {
  Log("spinButton onClick");
  if (wheelOfFortune->IsSpin()) return wheelOfFortune->Stop();
  wheelOfFortune->Show([] { Log("OnHide"); });
  wheelOfFortune->Spin(multiFactors[RandomIndex(multiFactors.size())]);
}

}  // namespace Viza
