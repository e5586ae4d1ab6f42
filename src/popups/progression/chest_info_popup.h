#pragma once
#include <functional>
#include <string>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "engine/ui/slider.h"
#include "rules/rewards/chest.h"

namespace Viza {

class ChestContentList;
class CoopSliderUnit;
class PossibleTowersBubble;
class ShopElementChest;
class VizaGauge;
struct ChestReward;

/// Shows the possible contents of a chest. Any callback may be empty. Buying or claiming the chest also
/// closes the popup and calls `onClose`.
class ChestInfoPopup : public Popup {
 public:
  using Action = std::function<void()>;

  /// For a chest among the shop's rewards. It is for sale if `rubyCost` is at least 1. Otherwise the popup
  /// only shows its contents.
  void SetPopupAsShopChestReward(const ChestReward& reward, int rubyCost, bool available, Action onEarn,
                                 Action onClose);
  /// For an offer of the shop. If the chest is bought with tickets, the player can buy several at once.
  void SetPopupAsQuoriChest(const QuoriChest& offer, std::function<void(int count)> onBuy, Action onClose);
  /// For a chest that the player has won or can win.
  void SetPopupAsEarned(const std::string& name, const Chest& chest, bool available, Action onEarn,
                        Action onClose);
  void SetPopupAsDailyDeal(const std::string& name, const Chest& chest, PriceType priceType, int priceAmount,
                           bool available, Action onBuy, Action onClose);
  /// For the reward of a rank, with the picture of the rank's chest.
  void SetPopupAsRankReward(const std::string& name, const Chest& chest, const Sprite& picture,
                            Action onClose);

  void OnBuyButtonPressed();
  void OnCloseButtonPressed();
  void OnEscapeButtonClicked() override { OnCloseButtonPressed(); }
  /// Shows the contents at the chest's next level while the button is held.
  void OnChestLevelButtonDown() { SetNextLevelShown(true); }
  void OnChestLevelButtonUp() { SetNextLevelShown(false); }
  /// Sets the number of chests to buy, and moves the slider back to what the player can pay for. The slider's
  /// values 1 to 4 stand for 1, 2, 5 and 10 chests.
  void OnCoopSliderChanged();
  void Preview();
  void PreviewNextLevel();
  void PreviewClaimable();
  void PreviewUnavailable();
  void PreviewRank();

 private:
  void Setup(std::string_view title, const Chest& chest, Action onBuy, Action onClose);
  void ShowBuyButton(PriceType type, int amount);
  void ShowClaimOrConfirmButton(bool isClaimable);
  void ShowCurrencies(const Chest& chest, const Chest* comparedWith);
  void SetNextLevelShown(bool isNextLevel);
  void ShowLevel();
  void ShowChestCountSlider();

  Ref<Label> titleText, coinAmountText, diamondAmountText, priceText, chestAmountText, holdingTicketText;
  Ref<SceneObject> coinObject, diamondObject, buyButtonsObject, earnButtonsObject, earnObject, confirmObject;
  Ref<Button> buyButton;
  Ref<Image> priceIcon;
  Ref<ShopElementChest> chestElement;
  Ref<ChestContentList> infoArea, nextInfoArea;  // the contents now, and at the next level
  Ref<SceneObject> chestLevelArea, coopSliderObject;
  Ref<Label> currentChestLevelLabel, nextChestLevelLabel;
  Ref<VizaGauge> chestLevelGauge;
  Ref<Slider> coopSlider;
  std::vector<Ref<CoopSliderUnit>> coopSliderUnits;
  Ref<PossibleTowersBubble> possibleTowersBubble;

  Chest m_chest, m_nextChest;
  Action m_onBuyOrClaim, m_onPopupClose;
  int m_chestCount = 1;
  COMPONENT(ChestInfoPopup, Popup, titleText, coinAmountText, diamondAmountText, priceText, chestAmountText,
            holdingTicketText, coinObject, diamondObject, buyButtonsObject, earnButtonsObject, earnObject,
            confirmObject, buyButton, priceIcon, chestElement, infoArea, nextInfoArea, chestLevelArea,
            coopSliderObject, currentChestLevelLabel, nextChestLevelLabel, chestLevelGauge, coopSlider,
            coopSliderUnits, possibleTowersBubble, OnBuyButtonPressed, OnCloseButtonPressed,
            OnChestLevelButtonDown, OnChestLevelButtonUp, OnCoopSliderChanged, Preview, PreviewNextLevel,
            PreviewClaimable, PreviewUnavailable, PreviewRank)
};

}  // namespace Viza
