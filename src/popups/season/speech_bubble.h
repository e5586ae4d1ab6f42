#pragma once
#include <string>
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/chest.h"

namespace Viza {

struct ChestReward;

DEFINE_ENUM(SpeechBubbleType, None, TextOnly, ChestInfo)

struct SpeechBubbleArguments {
  SpeechBubbleType type{};
  std::string description;
  const ChestReward* chestReward = nullptr;  // only used during the call of Toggle
};

/// Explains a reward of the season, above or below it. The bubble follows the reward when the list scrolls.
class SpeechBubble : public Component {
 public:
  /// Opens the bubble for a reward. Closes it if it is already open there, or if `arguments.type` is None.
  void Toggle(const SceneObject& target, const SpeechBubbleArguments& arguments);
  void Hide();
  bool IsAboveTarget() const { return Object().IsSelfActive() && down->Object().IsSelfActive(); }
  void OnLateFrame() override { FollowTarget(); }

  // ---- The contents of a chest
  static std::string GetTowerRangeCount(const std::vector<ChestViza>& towers);
  /// These return the rarest guaranteed tower or king, or null if there is none.
  static const ChestViza* GetMustTower(const std::vector<ChestViza>& towers);
  static const ChestKingTower* GetMustKingTower(const std::vector<ChestKingTower>& kingTowers);

 private:
  void FollowTarget();
  void Bind(const SpeechBubbleArguments& arguments);
  void BindChest(const ChestReward& chest);

  Ref<SceneObject> balloon, chestInfoObject, coinObject, towerObject, mustObject;
  Ref<Label> descriptionText, coinValue, towerCount, mustTowerLabel, mustTowerCount;
  Ref<Image> mustTowerIcon, up, down;  // `up` and `down` are the bubble's tail; only one of them is shown
  Ref<const SceneObject> m_target;
  COMPONENT(SpeechBubble, Component, balloon, chestInfoObject, coinObject, towerObject, mustObject,
            descriptionText, coinValue, towerCount, mustTowerLabel, mustTowerCount, mustTowerIcon, up, down,
            Hide)
};

}  // namespace Viza
