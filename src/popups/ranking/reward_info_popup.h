#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

/// Shows the rewards of a rank.
class RewardInfoPopup : public Popup {
 public:
  void SetPopup(std::string_view title, const std::vector<MailReward>& rewards, int rank,
                const Sprite& chest);
  /// Shows the coins, diamonds and towers among the rewards as the contents of a chest.
  void OnChestClicked();
  void Preview();

 private:
  Ref<Label> titleText, rankText;
  Ref<Image> chestImage;
  Ref<SceneObject> rewardList;
  std::vector<MailReward> m_rewards;
  COMPONENT(RewardInfoPopup, Popup, titleText, rankText, chestImage, rewardList, OnChestClicked, Preview)
};

}  // namespace Viza
