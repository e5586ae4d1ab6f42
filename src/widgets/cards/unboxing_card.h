#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

class RarityBack;
class VizaGauge;
struct GainedCards;

/// What the player has just been given. Of a tower or king it tells whether it is his first, or how far its
/// cards bring him towards the next upgrade; his record holds them already.
class UnboxingCard : public Component {
 public:
  /// `hidden`: as for GainOf.
  void SetAsViza(const AddedTower& tower, int hidden = 0);
  void SetAsKingTower(const AddedKingTower& king, int hidden = 0);
  /// Coins or diamonds: the purse counts up from what lay in it before.
  void SetAsCurrency(RewardType type, int amount, int before);
  /// What is legendary spreads its wings.
  void AppearLegendWing() { legendWingAnimator->Play("Appear"); }
  void HideLegendWing() { legendWingAnimator->Play("Hidden"); }

 private:
  void Show(std::string_view name, const GainedCards& gained);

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
