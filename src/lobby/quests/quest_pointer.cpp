#include "lobby/quests/quest_pointer.h"

#include <cmath>
#include <numbers>

#include "engine/ui/input.h"
#include "lobby/frame/guide_target_component.h"

namespace Viza {

REGISTER_COMPONENT(QuestPointer);

void QuestPointer::SetupPointer(const GuideTargetComponent& target) {
  const auto lies = [&](GuideTargetPosition side) {
    return (static_cast<int>(target.guideTargetPosition) & static_cast<int>(side)) != 0;
  };
  const Vec2 side{static_cast<float>(lies(GuideTargetPosition::Right) - lies(GuideTargetPosition::Left)),
                  static_cast<float>(lies(GuideTargetPosition::Top) - lies(GuideTargetPosition::Bottom))};
  const Vec2 size = target.Object().Size();
  Object().SetParent(&target.Object());
  Object().SetLocalPosition(
      {target.positionPaddingX + side.x * size.x / 2, target.positionPaddingY + side.y * size.y / 2});
  Object().rotation = std::atan2(side.x, 0 - side.y) * 180 / std::numbers::pi_v<float>;
  animator->SetTrigger("Pointer");
  m_touchActive = false;
  Start(StartTouchActive());
}

Routine QuestPointer::StartTouchActive() {
  for (int frame = 0; frame < 3; ++frame) co_await NextFrame{};
  m_touchActive = true;
}

void QuestPointer::OnFrame() {
  if (!m_touchActive || !CurrentInput().TouchBegan()) return;
  m_touchActive = false;
  animator->SetTrigger("Dismiss");
}

}  // namespace Viza
