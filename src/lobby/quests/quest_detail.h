#pragma once
#include <optional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/quests/quest_bundle.h"

namespace Viza {

class ShopRewardIcon;

/// The line of the main quest: what to do, how far the player is, and what it brings.
class QuestDetail : public Component {
 public:
  /// Null hides the line: all quests are done.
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
