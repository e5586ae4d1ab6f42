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

/// Celebrates an upgrade: the cards go into the tower, it bursts into its new level, and its numbers rise.
/// Taps hurry it on, and then close it. While one more level can be had, it offers that.
///
/// When each thing happens stands in its animation, which calls the operations below.
class UpgradePopup : public FullPopup, public ITapped {
 public:
  static void Open(VizaType vizaType, int newLevels);
  /// The player's record holds the new level already.
  void Init(VizaType vizaType, int newLevels);

  // ---- What the animation calls
  void PlaySoundUpgradeCharge();
  void StopSoundUpgradeCharge();
  void PlayGaugeAnimation() { DrainGauge(1); }
  void SetGaugeUpgraded();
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

  /// "Critical Damage", as a heading.
  static std::string CriticalDamageTitle();

 private:
  void ShowGrowth(int classLevel);
  void ShowLevel(int classLevel);
  void ShowOffer();
  void Refresh();
  void DrainGauge(float from);
  void SetSpeed(float factor);

  Ref<Image> picture, rays;
  Ref<Label> nameText, levelNumberText, critialText, critialValueText, plusText, upgradeCostText;
  Ref<VizaGauge> upgradedGauge;
  Ref<Animator> plusEffect;
  Ref<SceneObject> buttonGroup, upgradeButton;
  std::vector<Ref<Image>> cards;  // they fly into the tower
  std::vector<Ref<UpgradePopupItem>> items;

  VizaType currentVizaType{};
  int beforeClassLevel = 1, addLevel = 1;
  int m_cost = 0;                 // of one more level, as shown
  std::size_t propertyCount = 0;  // rows that have something to show
  int nextCriticalDamage = 0;     // what the upgrade adds to it
  bool isClosing = false;         // nothing more is offered: the next tap closes it
  float m_speed = 1, m_draining = 0;
  Tween m_gaugeAnimation;
  Ref<SoundFx> currentSoundFxUpgradeCharge;
  COMPONENT(UpgradePopup, FullPopup, picture, rays, nameText, levelNumberText, critialText, critialValueText,
            plusText, upgradeCostText, upgradedGauge, plusEffect, buttonGroup, upgradeButton, cards, items,
            PlaySoundUpgradeCharge, StopSoundUpgradeCharge, PlayGaugeAnimation, SetGaugeUpgraded, ReadyItems,
            ShowItem, ShowCriticalRate, OnOpenFinished, OnUpgradePressed, OnCloseButtonPressed, Preview,
            PreviewLastLevel)
};

}  // namespace Viza
