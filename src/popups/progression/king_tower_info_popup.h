#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class CollectionKingTower;
class UIKingTowerInfo;
class VizaGauge;

/// Shows a king's properties, his skill, and the improvements of the next level. The player can upgrade the
/// king or use him in the deck.
class KingTowerInfoPopup : public Popup {
 public:
  /// Fills the popup, which is already open. With `buttonless`, the buttons for upgrading and using the king
  /// are hidden.
  void SetupAndOpen(KingTowerType type, bool buttonless = false);

  void Upgrade();
  void Use();
  void OnCloseButtonPressed() { Close(); }
  void Close() override;
  void OnCreated() override;
  void Preview();
  void PreviewNotOwned() { SetupAndOpen(KingTowerType::Soul); }
  void PreviewTooFewCoins();
  void PreviewMaxLevel();

 private:
  void Refresh();
  void PlayLandingAnimation();
  /// Whether the king is still falling back into his place after an upgrade. Meanwhile, buttons and touches
  /// outside the popup have no effect.
  bool IsLanding() const { return OnlyButtonClosable; }

  Ref<CollectionKingTower> kingTowerView;
  Ref<Animator> kingAnimator;
  Ref<Image> light;  // behind the king, in his colour
  Ref<VizaGauge> kingTowerGauge;
  Ref<Label> towerNameText, coinCostValueText;
  Ref<UIKingTowerInfo> kingTowerInfo;
  Ref<SceneObject> buttonsObject;
  Ref<Button> upgradeButton, useButton;

  KingTowerType kingTowerType{};
  int m_cost = 0;  // the displayed price
  bool m_hidesButtons = false;
  COMPONENT(KingTowerInfoPopup, Popup, kingTowerView, kingAnimator, light, kingTowerGauge, towerNameText,
            coinCostValueText, kingTowerInfo, buttonsObject, upgradeButton, useButton, Upgrade, Use,
            OnCloseButtonPressed, Preview, PreviewNotOwned, PreviewTooFewCoins, PreviewMaxLevel)
};

}  // namespace Viza
