/*
 * Fills one reusable popup for several kinds of chest offer. Each SetPopupAs method first runs
 * Setup, directly or through SetPopupAsEarned, to store the chest and the callbacks and hide the
 * optional parts. Only then does it choose the picture and the buttons, because Setup would undo
 * the level and slider settings. Buying and claiming share one callback, which runs before the
 * closing one.
 */
#include "popups/progression/chest_info_popup.h"

#include <utility>

#include "core/images/picture_names.h"
#include "player/player_data.h"
#include "popups/progression/chest_content_list.h"
#include "popups/progression/coop_slider_unit.h"
#include "popups/progression/possible_towers_bubble.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/shop.h"
#include "texts/common.h"
#include "texts/enum_texts.h"
#include "texts/text_formats.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/goods/shop_element_chest.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(ChestInfoPopup);

static bool IsSoldForTickets(const Chest& chest) { return chest.id == QuorinChestRule::CHEST_ID; }
static int TicketChestLevel() {
  return QuorinChestRule::GetChestLevel(PlayerData::instance().CardChestBuyCount());
}

// ---- Setup

void ChestInfoPopup::SetPopupAsShopChestReward(const ChestReward& reward, int rubyCost, bool available,
                                               Action onEarn, Action onClose) {
  const ChestType type = ChestTypeHelper::GetChestType(reward.type);
  Setup(RewardDisplay::Name(reward),
        {.coin = reward.coin, .towers = reward.towers, .kingTowers = reward.kingTowers}, std::move(onEarn),
        std::move(onClose));
  chestElement->SetChest(type, 1);
  if (rubyCost < 1) return ShowClaimOrConfirmButton(false);
  ShowBuyButton(PriceType::Ruby, rubyCost);
  // Comes after ShowBuyButton, which makes the button interactable.
  buyButton->interactable = available;
}

void ChestInfoPopup::SetPopupAsQuoriChest(const QuoriChest& offer, std::function<void(int)> onBuy,
                                          Action onClose) {
  Setup(
      Texts::GetChestName(offer.name), offer.chest,
      [this, onBuy = std::move(onBuy)] {
        // Reads the count when the button is pressed, so it reflects the slider's last position.
        // Without the slider it is still the 1 from Setup.
        if (onBuy) onBuy(m_chestCount);
      },
      std::move(onClose));
  chestElement->SetChest(offer.chest.id, 1, TicketChestLevel());
  ShowBuyButton(offer.price, offer.priceAmount);
  // Other offers keep the price set above. For tickets, the slider replaces it with the price of
  // the chosen count.
  if (!IsSoldForTickets(offer.chest)) return;
  ShowLevel();
  ShowChestCountSlider();
}

void ChestInfoPopup::SetPopupAsEarned(const std::string& name, const Chest& chest, bool available,
                                      Action onEarn, Action onClose) {
  Setup(Texts::GetChestName(name), chest, std::move(onEarn), std::move(onClose));
  // A chest without an id is looked up by its name.
  chestElement->SetChest(chest.id.empty() ? name : chest.id, 1);
  ShowClaimOrConfirmButton(available);
}

void ChestInfoPopup::SetPopupAsDailyDeal(const std::string& name, const Chest& chest, PriceType priceType,
                                         int priceAmount, bool available, Action onBuy, Action onClose) {
  // Reuses the earned layout for title, picture and callbacks. ShowBuyButton then swaps the
  // confirm button for the price.
  SetPopupAsEarned(name, chest, false, std::move(onBuy), std::move(onClose));
  ShowBuyButton(priceType, priceAmount);
  buyButton->interactable = available;
}

void ChestInfoPopup::SetPopupAsRankReward(const std::string& name, const Chest& chest, const Sprite& picture,
                                          Action onClose) {
  Setup(name, chest, {}, std::move(onClose));
  chestElement->SetChestAsCustomImage(name, picture, 1);
  ShowClaimOrConfirmButton(false);
}

void ChestInfoPopup::Setup(std::string_view title, const Chest& chest, Action onBuy, Action onClose) {
  m_onBuyOrClaim = std::move(onBuy);
  m_onPopupClose = std::move(onClose);
  // Stored before the calls below, because the list and SetNextLevelShown read it.
  m_chest = chest;
  m_chestCount = 1;
  titleText->text = title;
  chestAmountText->text = "";
  chestLevelArea->SetActive(false);
  coopSliderObject->SetActive(false);
  infoArea->Show(m_chest, *possibleTowersBubble);
  SetNextLevelShown(false);
  chestElement->Play();
}

// ---- Buttons

void ChestInfoPopup::ShowBuyButton(PriceType type, int amount) {
  buyButtonsObject->SetActive(true);
  earnButtonsObject->SetActive(false);
  buyButton->interactable = true;
  const bool isFree = type == PriceType::Free;
  priceIcon->Object().SetActive(!isFree);
  if (!isFree) priceIcon->sprite = PictureNames::InFolder("currency", type);
  priceText->text = isFree ? std::string(Texts::shopDailyDealRefreshFree()) : Texts::GetCommonInt(amount);
}

void ChestInfoPopup::ShowClaimOrConfirmButton(bool isClaimable) {
  buyButtonsObject->SetActive(false);
  earnButtonsObject->SetActive(true);
  earnObject->SetActive(isClaimable);
  confirmObject->SetActive(!isClaimable);
}

void ChestInfoPopup::OnBuyButtonPressed() {
  // The callback may end the popup's life, so this reference is tested before closing.
  const Ref<ChestInfoPopup> self = this;
  // Taking the callback out of the member first means that a second press can't buy again, and
  // that the function stays alive while it runs, even if it sets up this popup anew.
  if (const Action buy = std::exchange(m_onBuyOrClaim, {})) buy();
  if (self) OnCloseButtonPressed();
}

void ChestInfoPopup::OnCloseButtonPressed() {
  // Emptied before the call, so the callback runs once per setup even if closing is triggered
  // again from inside it.
  if (const Action close = std::exchange(m_onPopupClose, {})) close();
  Close();
}

}  // namespace Viza
