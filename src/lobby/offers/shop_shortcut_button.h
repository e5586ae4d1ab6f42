#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/time_helper.h"

namespace Viza {

class TierIcon;
struct PackageOffer;

/// Leads from the battle page to the packages of the moment. Each button is there as long as its offer, and
/// tells how long that is.
class ShopShortcutButton : public Component {
 public:
  void RefreshShortcuts();
  /// The lobby presses it when it has announced the starter pack.
  void StarterPackButtonClick();

  void OnCreated() override;
  void OnFrame() override;
  void Preview();

 private:
  void ShowTimes();
  void OnTierPackButtonClicked();
  void OnSeasonPackageButtonClicked();
  void OnHotDealButtonClicked();
  void Open(const PackageOffer& offer);

  Ref<SceneObject> starterPackButton, tierPackButton, seasonPackageButton, hotDealButton;
  Ref<Label> starterPackText, tierPackText, seasonPackageText, seasonPackageNum, hotDealText;
  Ref<TierIcon> tierIcon;
  Ref<Image> seasonPackageTower;
  TimeHelper::EachSecond m_second;
  COMPONENT(ShopShortcutButton, Component, starterPackButton, tierPackButton, seasonPackageButton,
            hotDealButton, starterPackText, tierPackText, seasonPackageText, seasonPackageNum, hotDealText,
            tierIcon, seasonPackageTower, StarterPackButtonClick, OnTierPackButtonClicked,
            OnSeasonPackageButtonClicked, OnHotDealButtonClicked, Preview)
};

}  // namespace Viza
