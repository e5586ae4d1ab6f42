#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/viza_type.h"
#include "widgets/rewards/reading_time.h"

namespace Viza {

class UnboxingCard;

/// Shows the card of one tower or king tower that the player was given. It comes in a box whose light climbs
/// from one rarity to the next as far as the card is precious. A touch anywhere opens the box at once, and
/// closes the popup as soon as the card can be read; a legend takes a moment longer.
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
  void Await(Rarity rarity, std::function<void()> fillCard);
  void Shine(Rarity rarity);
  Routine Promise();
  void Reveal();

  Ref<UnboxingCard> card;
  Ref<Animator> cardAnimator;
  Ref<SceneObject> box, opened;    // closed, and what comes with the open card
  std::vector<Ref<Image>> lights;  // in the rarity's hue
  Rarity m_rarity = Rarity::None;
  std::function<void()> m_fillCard;  // while the box is closed; only then: the card's numbers count
  RoutineHandle m_promise;
  ReadingTime m_reading;
  COMPONENT(SingleUnboxingPopup, FullPopup, card, cardAnimator, box, opened, lights, OnCloseButtonPressed,
            Preview, PreviewKing)
};

}  // namespace Viza
