#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/viza_type.h"
#include "widgets/rewards/minimum_display_time.h"

namespace Viza {

class UnboxingCard;

/// Shows the card of a tower or king that the player has received. First, a closed box hints at the card's
/// rarity: its light changes colour from rarity to rarity, up to that of the card. A touch opens the box
/// immediately. Another touch closes the popup, but only after the card has been visible for a moment.
class SingleUnboxingPopup : public FullPopup {
 public:
  void SetContent(const AddedTower& tower);
  void SetContent(const AddedKingTower& king);
  void OnCreated() override;
  void OnEscapeButtonClicked() override { OnCloseButtonPressed(); }
  void OnCloseButtonPressed();
  void Preview() { SetContent(AddedTower{.towerType = VizaType::SolarWind, .amount = 12}); }
  void PreviewKing() { SetContent(AddedKingTower{.kingTowerType = KingTowerType::Soul, .amount = 3}); }

 private:
  void StartUnboxing(Rarity rarity, std::function<void()> fillCard);
  void SetLightColour(Rarity rarity);
  Routine PlayRarityHintAndRevealCard();
  void RevealCard();

  Ref<UnboxingCard> card;
  Ref<Animator> cardAnimator;
  Ref<SceneObject> box, opened;  // the closed box, and the button that appears with the card
  std::vector<Ref<Image>> lights;
  Rarity m_rarity = Rarity::None;
  // Fills the card when the box opens. Empty afterwards.
  std::function<void()> m_fillCard;
  RoutineHandle m_hintRoutine;
  MinimumDisplayTime m_readingTime;
  COMPONENT(SingleUnboxingPopup, FullPopup, card, cardAnimator, box, opened, lights, OnCloseButtonPressed,
            Preview, PreviewKing)
};

}  // namespace Viza
