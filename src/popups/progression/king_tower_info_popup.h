#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class CollectionKingTower;
class UIKingTowerInfo;
class VizaGauge;

/// Tells all about a king: his shots, his skill, and what his next level adds. From here he is upgraded, or
/// made the king of the deck.
class KingTowerInfoPopup : public Popup {
 public:
  /// Without buttons it can only be read.
  void SetupAndOpen(KingTowerType type, bool buttonless = false);

  void Upgrade();
  void Use();
  void OnCloseButtonPressed() { Close(); }
  void Close() override;
  void OnCreated() override;
  void Preview();
  void PreviewMissing() { SetupAndOpen(KingTowerType::Soul); }
  void PreviewPoor();
  void PreviewFullyGrown();

 private:
  void Refresh();
  void Land();
  /// He comes back from his upgrade. Nothing can be done meanwhile, also not by a touch outside.
  bool IsLanding() const { return OnlyButtonClosable; }

  Ref<CollectionKingTower> kingTowerView;
  Ref<Animator> kingAnimator;
  Ref<Image> light;  // behind him, in his colour
  Ref<VizaGauge> kingTowerGauge;
  Ref<Label> towerNameText, coinCostValueText;
  Ref<UIKingTowerInfo> kingTowerInfo;
  Ref<SceneObject> buttonsObject;
  Ref<Button> upgradeButton, useButton;

  KingTowerType kingTowerType{};
  int m_cost = 0;  // as shown
  bool m_isButtonless = false;
  COMPONENT(KingTowerInfoPopup, Popup, kingTowerView, kingAnimator, light, kingTowerGauge, towerNameText,
            coinCostValueText, kingTowerInfo, buttonsObject, upgradeButton, useButton, Upgrade, Use,
            OnCloseButtonPressed, Preview, PreviewMissing, PreviewPoor, PreviewFullyGrown)
};

}  // namespace Viza
