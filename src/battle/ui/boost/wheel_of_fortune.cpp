#include "battle/ui/boost/wheel_of_fortune.h"

#include <set>

#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "engine/motion/tween.h"
#include "engine/random_choice.h"

namespace Viza {

REGISTER_COMPONENT(WheelOfFortune);

std::vector<WheelSpinItemType> GetWheelSpinItemTypes(const std::vector<float>& multiFactors) {
  const std::set<float> ranks(multiFactors.begin(), multiFactors.end());
  std::vector<WheelSpinItemType> types;
  for (const float factor : multiFactors) {
    const auto rank = std::distance(ranks.begin(), ranks.find(factor)) + 1;
    types.push_back(static_cast<WheelSpinItemType>(std::min<std::ptrdiff_t>(4, rank)));
  }
  return types;
}

void WheelOfFortune::SetWheel(const std::vector<float>& factors) {
  multiFactors = factors;
  multiFactors.resize(std::min(factors.size(), wheelSpinItems.size()));
  const std::vector<WheelSpinItemType> types = GetWheelSpinItemTypes(multiFactors);
  for (std::size_t i = 0; i < multiFactors.size(); ++i) {
    wheelSpinItems[i]->text = Format("X{0}", multiFactors[i]);
    wheelSpinItems[i]->fontSize = 44.0f + 8 * static_cast<float>(types[i]);  // the rarer, the larger
  }
}

void WheelOfFortune::Spin(float multiFactor, std::function<void()> onEndSpin) {
  std::vector<int> candidates;
  for (std::size_t i = 0; i < multiFactors.size(); ++i)
    if (multiFactors[i] == multiFactor) candidates.push_back(static_cast<int>(i));
  if (candidates.empty()) {
    LogWarning(Format("something wrong: spin failed at {0}", multiFactor));
    return onEndSpin();
  }
  Object().SetActive(true);
  animator->SetBool("Show", true);
  const int target = candidates[RandomIndex(candidates.size())];
  const int offset = static_cast<int>(RandomIndex(58)) - 29;
  constexpr float kTurns = 4, kSeconds = 3.2f;
  wheelRect->rotation = 0;
  m_passedSlots = 0;
  highlight->SetActive(false);
  highlight->SetLocalPosition(wheelSpinItems[static_cast<std::size_t>(target)]->Object().LocalPosition());
  TweenRotation(*wheelRect, kTurns * 360 + GetNextRotationZ(target, offset),
                {.seconds = kSeconds, .delay = 0.3f, .ease = Ease::QuartOut, .onEnd = [this, onEndSpin] {
                   Start(EndSpin(onEndSpin));
                 }});
}

Routine WheelOfFortune::EndSpin(std::function<void()> onEndSpin) {
  highlight->SetActive(true);
  PlaySound("WheelReward");
  co_await Seconds{1};
  animator->SetBool("Show", false);  // its animation then hides the wheel
  onEndSpin();
}

void WheelOfFortune::OnFrame() {
  const int passed = static_cast<int>(wheelRect->rotation * kSlots / 360);
  if (passed != m_passedSlots) PlaySound("WheelTick");
  m_passedSlots = passed;
}

void WheelOfFortune::Preview() {
  SetWheel({3, 1.5f, 2, 1.5f, 2.5f, 1.5f, 2, 1.5f, 2.5f, 1.5f, 2, 1.5f});
  animator->SetBool("Show", true);
}

}  // namespace Viza
