#pragma once
#include <string>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class SoundFx;
class UpgradePopupItem;
class VizaGauge;

/// Celebrates an upgrade: the cards fly into the tower, its new level appears, and its properties change. A
/// tap speeds up the animation. Afterwards the popup may offer another level; if it doesn't, a tap closes it.
class UpgradePopup : public FullPopup, public ITapped {
 public:
  static void Open(VizaType vizaType, int gainedLevels);
  /// The player's record must already contain the new level.
  void Init(VizaType vizaType, int gainedLevels);

  // Called by the animation
  void PlaySoundUpgradeCharge();
  void StopSoundUpgradeCharge();
  void PlayGaugeAnimation() { DrainGauge(1); }
  void SetGaugeUpgraded();  // shows the new level
  void ReadyItems();
  void ShowItem(int row);
  void ShowCriticalRate();
  void OnOpenFinished();

  void OnUpgradePressed();
  void OnCloseButtonPressed() { Close(); }
  void OnTapped(PointerEvent&) override;
  void OnCreated() override;
  void CloseByManager() override;
  void Preview();
  void PreviewLastLevel();

  /// Returns "Critical Damage" in the player's language, without a colon.
  static std::string CriticalDamageTitle();

 private:
  void FillPropertyRows(int classLevel);
  void ShowLevel(int classLevel);
  void UpdateOffer();
  void Refresh();
  void DrainGauge(float from);
  void SetSpeed(float factor);

  Ref<Image> picture, rays;
  Ref<Label> nameText, levelNumberText, critialText, critialValueText, criticalGainText, upgradeCostText;
  Ref<VizaGauge> upgradedGauge;
  Ref<Animator> criticalGainEffect;
  Ref<SceneObject> buttonGroup, upgradeButton;
  std::vector<Ref<Image>> cards;  // they fly into the tower
  std::vector<Ref<UpgradePopupItem>> items;

  VizaType currentVizaType{};
  int beforeClassLevel = 1, addLevel = 1;
  int m_cost = 0;                 // the displayed price of another level
  std::size_t propertyCount = 0;  // number of rows in use
  int nextCriticalDamage = 0;     // the critical damage that the upgrade adds
  bool isClosing = false;         // whether the next tap closes the popup, as there is no offer
  float m_animationSpeed = 1, m_gaugeFraction = 0;
  Tween m_gaugeAnimation;
  Ref<SoundFx> currentSoundFxUpgradeCharge;
  COMPONENT(UpgradePopup, FullPopup, picture, rays, nameText, levelNumberText, critialText, critialValueText,
            criticalGainText, upgradeCostText, upgradedGauge, criticalGainEffect, buttonGroup, upgradeButton,
            cards, items, PlaySoundUpgradeCharge, StopSoundUpgradeCharge, PlayGaugeAnimation,
            SetGaugeUpgraded, ReadyItems, ShowItem, ShowCriticalRate, OnOpenFinished, OnUpgradePressed,
            OnCloseButtonPressed, Preview, PreviewLastLevel)
};

}  // namespace Viza
