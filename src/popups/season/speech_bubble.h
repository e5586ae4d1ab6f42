#pragma once
#include <string>
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/chest.h"

namespace Viza {

struct ChestReward;

DEFINE_ENUM(SpeechBubbleType, None, TextOnly, ChestInfo)

/// What a speech bubble tells: a sentence, or what a chest holds.
struct SpeechBubbleArguments {
  SpeechBubbleType type{};
  std::string description;
  const ChestReward* chestReward = nullptr;  // read at once
};

/// Tells what a season's reward is good for, above it or below. It stays with the reward when that scrolls.
class SpeechBubble : public Component {
 public:
  /// Opens for a reward, or closes when it tells of that one already.
  void Toggle(const SceneObject& target, const SpeechBubbleArguments& arguments);
  void Hide();
  bool IsAboveTarget() const { return Object().OwnActive() && down->Object().OwnActive(); }
  void OnLateFrame() override { StandAtTarget(); }

  // ---- What a chest holds for certain
  /// "x5", or "x5 ~ 7" when luck can bring more.
  static std::string GetTowerRangeCount(const std::vector<ChestViza>& towers);
  /// The rarest; null when nothing is certain.
  static const ChestViza* GetMustTower(const std::vector<ChestViza>& towers);
  static const ChestKingTower* GetMustKingTower(const std::vector<ChestKingTower>& kingTowers);

 private:
  void StandAtTarget();
  void Bind(const SpeechBubbleArguments& arguments);
  void BindChest(const ChestReward& chest);

  Ref<SceneObject> balloon, chestInfoObject, coinObject, towerObject, mustObject;
  Ref<Label> descriptionText, coinValue, towerCount, mustTowerLabel, mustTowerCount;
  Ref<Image> mustTowerIcon, up, down;  // the last two are its tail
  Ref<const SceneObject> m_target;
  COMPONENT(SpeechBubble, Component, balloon, chestInfoObject, coinObject, towerObject, mustObject,
            descriptionText, coinValue, towerCount, mustTowerLabel, mustTowerCount, mustTowerIcon, up, down,
            Hide)
};

}  // namespace Viza
