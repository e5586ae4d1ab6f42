#include "lobby/quests/quest_pointer.h"

#include <cmath>
#include <numbers>

#include "engine/ui/input.h"
#include "lobby/scene/guide_target_component.h"

namespace Viza {

REGISTER_COMPONENT(QuestPointer);

void QuestPointer::SetupPointer(const GuideTargetComponent& target) {
  const auto isOnSide = [&](GuideTargetPosition side) {
    return (static_cast<int>(target.guideTargetPosition) & static_cast<int>(side)) != 0;
  };
  const Vec2 side{
      static_cast<float>(isOnSide(GuideTargetPosition::Right) - isOnSide(GuideTargetPosition::Left)),
      static_cast<float>(isOnSide(GuideTargetPosition::Top) - isOnSide(GuideTargetPosition::Bottom))};
  const Vec2 size = target.Object().Size();
  Object().SetParent(&target.Object());
  Object().SetLocalPosition(
      {target.positionPaddingX + side.x * size.x / 2, target.positionPaddingY + side.y * size.y / 2});
  Object().rotation = std::atan2(side.x, 0 - side.y) * 180 / std::numbers::pi_v<float>;
  animator->SetTrigger("Pointer");
  m_hidesOnTouch = false;
  StartRoutine(StartTouchActive());
}

Routine QuestPointer::StartTouchActive() {
  for (int frame = 0; frame < 3; ++frame) co_await NextFrame{};
  m_hidesOnTouch = true;
}

void QuestPointer::OnFrame() {
  if (!m_hidesOnTouch || !CurrentInput().HasTouchBegan()) return;
  m_hidesOnTouch = false;
  animator->SetTrigger("Dismiss");
}

}  // namespace Viza
