#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/time_helper.h"

namespace Viza {

class TierIcon;
struct PackageOffer;

/// Opens the current package offer from the battle page, or a list if there are several. The buttons show the
/// remaining times.
class ShopShortcutButton : public Component {
 public:
  void RefreshShortcuts();
  /// Closes the list of offers. Returns false if it wasn't open.
  bool CloseOffersList();
  /// Opens the starter pack if it is on offer.
  void StarterPackButtonClick();

  void OnCreated() override;
  void OnFrame() override;
  void Preview();
  void PreviewOpen();

 private:
  void UpdateRemainingTimes();
  void OnOffersClicked();
  void OnTierPackButtonClicked();
  void OnSeasonPackageButtonClicked();
  void OnHotDealButtonClicked();
  void OpenPackagePopup(const PackageOffer& offer);

  Ref<SceneObject> offersButton, offersList;  // the button, and the list that it opens
  Ref<Label> offersText;
  Ref<SceneObject> starterPackButton, tierPackButton, seasonPackageButton, hotDealButton;
  Ref<Label> starterPackText, tierPackText, seasonPackageText, seasonPackageNum, hotDealText;
  Ref<TierIcon> tierIcon;
  Ref<Image> seasonPackageTower;
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(ShopShortcutButton, Component, offersButton, offersList, offersText, starterPackButton,
            tierPackButton, seasonPackageButton, hotDealButton, starterPackText, tierPackText,
            seasonPackageText, seasonPackageNum, hotDealText, tierIcon, seasonPackageTower, OnOffersClicked,
            StarterPackButtonClick, OnTierPackButtonClicked, OnSeasonPackageButtonClicked,
            OnHotDealButtonClicked, Preview, PreviewOpen)
};

}  // namespace Viza
