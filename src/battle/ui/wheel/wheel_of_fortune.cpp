#include "battle/ui/wheel/wheel_of_fortune.h"

#include <cmath>

#include "battle/ui/wheel/wheel_controller.h"
#include "battle/ui/wheel/wheel_spin_item.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "engine/random_index.h"

namespace Viza {

REGISTER_COMPONENT(WheelOfFortune);

void WheelOfFortune::SetWheel(const std::vector<float>& factors, std::function<void()> onStart,
                              std::function<void()> onEnd) {
  SetWheelOnly(factors);
  onStartSpin = std::move(onStart);
  onEndSpin = std::move(onEnd);
  Ready();
}

void WheelOfFortune::SetWheelOnly(const std::vector<float>& factors) {
  multiFactors = factors;
  multiFactors.resize(std::min(factors.size(), wheelSpinItems.size()));
  const std::vector<WheelSpinItemType> types = GetWheelSpinItemTypes(multiFactors);
  for (std::size_t i = 0; i < multiFactors.size(); ++i) wheelSpinItems[i]->Set(types[i], multiFactors[i]);
}

void WheelOfFortune::Ready() {
  m_spinTween.Cancel();
  spinState = AtRest;
  nextTargetIndex = 0;
  wheelRect->rotation = prevWheelSpinRotation = 0;
  for (const Ref<WheelSpinItem>& item : wheelSpinItems) item->SetHighlight(false);
}

void WheelOfFortune::Show(std::function<void()> whenHidden) {
  onHide = std::move(whenHidden);
  Object().SetActive(true);
  animator->SetBool("Show", true);
}

static void CallIfSet(const std::function<void()>& callback) {
  if (callback) callback();
}

void WheelOfFortune::OnHide() { CallIfSet(onHide); }

float WheelOfFortune::NextMultiFactor() const {
  return multiFactors.empty() ? 0 : multiFactors[nextTargetIndex % multiFactors.size()];
}

void WheelOfFortune::Spin(float multiFactor) {
  std::vector<std::size_t> candidates;
  for (std::size_t i = 0; i < multiFactors.size(); ++i)
    if (multiFactors[i] == multiFactor) candidates.push_back(i);
  if (candidates.empty()) {
    LogWarning(Format("something wrong: spin failed at {0}", multiFactor));
    animator->SetBool("Show", false);
    return CallIfSet(onEndSpin);
  }
  Ready();
  nextTargetIndex = candidates[RandomIndex(candidates.size())];
  Log(Format("Spin multiFactor={0} nextTargetIndex ={1}", multiFactor, nextTargetIndex));
  spinState = Spinning;
  m_spinTween = TweenRotation(
      *wheelRect, 360, {.seconds = 0.5f, .delay = 0.3f, .ease = Ease::QuadIn, .onEnd = [this] { Stop(); }});
}

void WheelOfFortune::Stop() {
  if (spinState != Spinning) return;
  spinState = SlowingDown;
  CallIfSet(onStartSpin);
  constexpr float kTurns = 3, kSeconds = 2.8f;
  const int offset = static_cast<int>(RandomIndex(58)) - 29;
  m_spinTween.Cancel();
  wheelRect->rotation = std::fmod(wheelRect->rotation, 360.0f);
  m_spinTween = TweenRotation(
      *wheelRect, kTurns * 360 + GetNextRotationZ(static_cast<int>(nextTargetIndex), offset),
      {.seconds = kSeconds, .ease = Ease::QuartOut, .onEnd = [this] { StartRoutine(EndSpin()); }});
}

Routine WheelOfFortune::EndSpin() {
  wheelSpinItems[nextTargetIndex]->SetHighlight(true);
  PlaySound("WheelReward");
  co_await Seconds{1};
  spinState = AtRest;
  animator->SetBool("Show", false);  // the animation then hides the wheel
  CallIfSet(onEndSpin);
}

float WheelOfFortune::GetPassedRotation(float rotation) {
  constexpr float kSlotDegrees = 360.0f / kSlotCount;
  return kSlotDegrees * std::floor(std::fmod(rotation, 360.0f) / kSlotDegrees);
}

void WheelOfFortune::OnFrame() {
  const float passed = GetPassedRotation(wheelRect->rotation);
  if (passed != prevWheelSpinRotation) PlaySound("WheelTick");
  prevWheelSpinRotation = passed;
}

void WheelOfFortune::Preview() {
  SetWheelOnly(WheelController::multiFactors);
  Show();
}

}  // namespace Viza
