#include "core/popups/toast_message.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "fixtures/in_the_lobby.h"
#include "popups/season/season_popup.h"
#include "popups/season/season_reward_button.h"
#include "popups/season/speech_bubble.h"
#include "widgets/common_tooltip.h"

namespace Viza {
namespace {

class SeasonRewards : public InTheLobby {
 protected:
  static Box WorldBox(const SceneObject& object) {
    const Box box = object.LocalBox();
    const Vec2 foot = object.ToWorld() * Vec2{box.x, box.y},
               top = object.ToWorld() * Vec2{box.x + box.width, box.y + box.height};
    return {foot.x, foot.y, top.x - foot.x, top.y - foot.y};
  }
  /// Returns the tooltip or speech bubble that explains the tapped reward, or null.
  static const SceneObject* FindTooltip(const SeasonPopup& popup) {
    if (CommonTooltip::instance()->IsShown())
      return &CommonTooltip::instance()->Object().GetHereOrBelow<Image>()->Object();
    const auto* bubble = popup.Object().GetHereOrBelow<SpeechBubble>();
    return bubble ? &bubble->Object().GetHereOrBelow<Button>()->Object() : nullptr;
  }
};

TEST_F(SeasonRewards, TooltipsDoNotOverlapTheLockMessage) {
  auto& popup = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& shown) { shown.Bind(); });
  Wait(1);
  auto& list = *popup.Object().GetHereOrBelow<ScrollView>();
  int tooltipCount = 0;
  for (const float position : {0.0f, 700.0f, 100'000.0f}) {
    list.SetPosition(position);
    Wait(2);
    const Box view = WorldBox(list.Object());
    for (SeasonRewardButton* reward : AllActiveIn<SeasonRewardButton>(list.Object())) {
      if (!view.Contains(reward->Object().WorldPosition())) continue;
      Tap(reward->Object());
      Wait(0.5f);
      const SceneObject* balloon = FindTooltip(popup);
      if (!balloon || !ToastMessage::IsShown()) continue;
      ++tooltipCount;
      const Box shared = Overlap(
          WorldBox(*balloon), WorldBox(ToastMessage::instance()->Object().GetHereOrBelow<Image>()->Object()));
      EXPECT_LE(shared.width * shared.height, 0)
          << "the texts overlap for the reward at " << reward->Object().WorldPosition().y
          << ", with the list at " << position;
    }
  }
  EXPECT_GT(tooltipCount, 8);
}

}  // namespace
}  // namespace Viza
