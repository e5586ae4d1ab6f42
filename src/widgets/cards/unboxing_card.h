#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

class RarityBack;
class VizaGauge;
struct GainedCards;

/// A tower or king that the player has just been given: whether it is his first, or how far its cards bring
/// him towards the next upgrade. His record holds them already.
class UnboxingCard : public Component {
 public:
  void SetAsViza(const AddedTower& tower);
  void SetAsKingTower(const AddedKingTower& king);

 private:
  void Show(std::string_view name, const GainedCards& gained);

  Ref<Image> vizaMain;
  Ref<Label> nameText, rarityText, amountText;
  Ref<RarityBack> rarityBack;
  Ref<VizaGauge> towerGauge;
  Ref<SceneObject> newObject, upgradableObject;
  COMPONENT(UnboxingCard, Component, vizaMain, nameText, rarityText, amountText, rarityBack, towerGauge,
            newObject, upgradableObject)
};

}  // namespace Viza
