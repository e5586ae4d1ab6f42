#include "widgets/scaling_list/scroll_item_logics.h"

#include <cmath>

#include "engine/clock.h"
#include "engine/motion/animator.h"
#include "engine/world.h"

namespace Viza {

void ScrollScaleLogic::OnUpdate(float factor) {
  const float size = std::lerp(MINSCALE, MAXSCALE, factor);
  scrollItem.Object().scale = {size, size};
}

void TriggerEventLogic::Trigger() {
  if (!std::exchange(m_hasBegun, true)) scrollItem.StartRoutine(Run());
}

Routine TriggerEventLogic::Run() {
  while (true) {
    // The time is added first: after a long frame this effect may end at once, but the next one must still
    // start.
    progressingTime += World::Current().GetClock().DeltaTime();
    if (nextLogic && nextLogic->CheckTriggerCondition(*this)) nextLogic->Trigger();
    if (!LogicTick()) co_return;
    co_await NextFrame{};
  }
}

bool AnimationTriggerEventLogic::LogicTick() {
  if (auto* animator = scrollItem.Object().Get<Animator>()) animator->SetTrigger(triggerStr);
  return false;
}

bool OpenTowerEventLogic::LogicTick() {
  scrollItem.OpenItem();
  return false;
}

bool ShakeEventLogic::LogicTick() {
  // kInitialShift is in canvas units. kTurnRadians is in radians per frame; its value makes the movement look
  // random.
  constexpr float kInitialShift = 20, kTurnRadians = 2.4f;
  const bool isOver = Progress() >= 1;
  const float amount = isOver ? 0 : kInitialShift * (1 - 3 * Progress());
  m_angle += kTurnRadians;
  const Vec2 shift = Vec2{std::cos(m_angle), std::sin(m_angle)} * amount;
  scrollItem.BaseRect().GetOrAddRect().position += shift - std::exchange(m_shift, shift);
  return !isOver;
}

}  // namespace Viza
