#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

class RarityBack;
struct GainedCards;

/// One of the things that lay in a chest: a tower, a king or an amount. It tells what is new to the player,
/// and what he can upgrade with it.
class ResultCard : public Component {
 public:
  void SetAsViza(const AddedTower& tower);
  void SetAsKing(const AddedKingTower& king);
  void SetAsCurrency(RewardType type, int amount);
  void Preview();

 private:
  void Show(const Sprite& picture, const GainedCards& gained);

  Ref<Image> vizaMain;
  Ref<Label> amountText;
  Ref<RarityBack> rarityBack;
  Ref<SceneObject> newLabel, upgradableLabel, limitedObject;
  COMPONENT(ResultCard, Component, vizaMain, amountText, rarityBack, newLabel, upgradableLabel, limitedObject,
            Preview)
};

}  // namespace Viza
