#pragma once
#include <optional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/quests/quest_bundle.h"

namespace Viza {

class ShopRewardIcon;

/// Shows the main quest with its task, the player's progress and the reward.
class QuestDetail : public Component {
 public:
  /// Shows the quest. If it is null, because all quests are done, hides this object.
  virtual void SetupMainQuest(const MainQuest* quest);

 protected:
  void UpdateDetail();

  Ref<Image> questTypeImage;
  Ref<Label> questDetailText;
  Ref<ShopRewardIcon> rewardIcon;
  std::optional<MainQuest> currentQuest;
  COMPONENT(QuestDetail, Component, questTypeImage, questDetailText, rewardIcon)
};

}  // namespace Viza
