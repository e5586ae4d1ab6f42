#include "widgets/badges/rewardable_button.h"

#include "engine/ui/button.h"

namespace Viza {

void SetRewardable(Animator& button, bool isRewardable, const std::string& defaultSprite) {
  const std::string look = isRewardable ? "button/gold" : defaultSprite;
  button.SetBool("Rewardable", isRewardable);
  auto& face = *button.Object().Get<Button>();
  face.sprite = look;
  face.pressedSprite = look + "_pressed";
}

}  // namespace Viza
