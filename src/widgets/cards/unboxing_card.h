#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

class RarityBack;
class VizaGauge;
struct ReceivedCards;

/// A reward that the player has just received. For a tower or king, shows whether it is new, or how near it
/// is to the next upgrade. The player's record already includes the reward.
class UnboxingCard : public Component {
 public:
  /// `unseenCount` is the number of cards of the same tower or king that the player's record already
  /// includes, but that will be displayed later.
  void SetAsViza(const AddedTower& tower, int unseenCount = 0);
  void SetAsKingTower(const AddedKingTower& king, int unseenCount = 0);
  /// For coins and diamonds. The displayed total counts up from `before`.
  void SetAsCurrency(RewardType type, int amount, int before);
  void AppearLegendWing() { legendWingAnimator->Play("Appear"); }
  void HideLegendWing() { legendWingAnimator->Play("Hidden"); }

 private:
  void Show(std::string_view name, const ReceivedCards& gained);

  Ref<Image> vizaMain;
  Ref<Label> nameText, rarityText, amountText;
  Ref<RarityBack> rarityBack;
  Ref<VizaGauge> towerGauge;
  Ref<SceneObject> newObject, upgradableObject, limitedObject, invenGauge;
  Ref<Animator> legendWingAnimator;
  Ref<Image> invenIcon;
  Ref<Label> invenText;
  COMPONENT(UnboxingCard, Component, vizaMain, nameText, rarityText, amountText, rarityBack, towerGauge,
            newObject, upgradableObject, limitedObject, invenGauge, legendWingAnimator, invenIcon, invenText)
};

}  // namespace Viza
