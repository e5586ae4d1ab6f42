#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

class RarityBack;
struct ReceivedCards;

/// A reward: cards of a tower or king, or an amount of a currency. Marks towers and kings that are new to the
/// player or can be upgraded.
class ResultCard : public Component {
 public:
  void SetAsViza(const AddedTower& tower);
  void SetAsKing(const AddedKingTower& king);
  void SetAsCurrency(RewardType type, int amount);
  void Preview();

 private:
  void Show(const Sprite& picture, const ReceivedCards& gained);

  Ref<Image> vizaMain;
  Ref<Label> amountText;
  Ref<RarityBack> rarityBack;
  Ref<SceneObject> newLabel, upgradableLabel, limitedObject;
  COMPONENT(ResultCard, Component, vizaMain, amountText, rarityBack, newLabel, upgradableLabel, limitedObject,
            Preview)
};

}  // namespace Viza
