#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"

namespace Viza {

/// A tower kind in a player's hand: its power-up level, the cost of the next power-up, and the number of its
/// pips on the board. The opponent's card only shows the kind and the level.
class HandCard : public PlayerWidget {
 public:
  void SetSlot(Owner handOwner, int handSlot);
  int PipCountOnBoard() const { return m_pipCountOnBoard; }
  void SetCrownVisible(bool isVisible) { crown->SetActive(isVisible); }

  void OnFrame() override;
  void OnClick();
  void OnPressedWhileDisabled();

 private:
  void ShowTower(const Player& player);
  void ShowPowerUp(const Player& player);
  void UpdateAvailability(const Player& player);
  void UpdatePipCount(const Player& player);

  Ref<Image> card, cover, limitedTag, powerGauge, spImage;
  Ref<Label> spCost, towerCount;  // `towerCount` shows the pips of this kind on the board
  Ref<SceneObject> spMax, crown;
  Ref<Button> button;
  Ref<Animator> animator;
  int slot = 0;
  int m_pipCountOnBoard = -1, m_powerUp = -1;
  VizaType m_towerType{};
  COMPONENT(HandCard, PlayerWidget, card, cover, limitedTag, powerGauge, spImage, spCost, towerCount, spMax,
            crown, button, animator, OnClick, OnPressedWhileDisabled)
};

}  // namespace Viza
