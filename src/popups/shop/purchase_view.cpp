/*
 * Draws an offer in two stages. SetContent resets the view, fills in the reward and the price, and
 * stores the callback that the yes button runs. SetContentResult then replaces the button with the
 * collected mark and, for cards, moves them into the gauge. Both stages share m_tower, which
 * SetContent sets, so it has to run first.
 */
#include "popups/shop/purchase_view.h"

#include "core/images/picture_names.h"
#include "engine/format.h"
#include "engine/motion/tween.h"
#include "player/player_data.h"
#include "rules/rewards/reward_records.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/common.h"
#include "texts/text_formats.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(PurchaseView);

/// Returns a picture with a pile of coins or diamonds, or the usual icon for other rewards.
static std::string PictureNameOf(RewardType type) {
  if (type == RewardType::Coin) return "pool/shop_coin_2";
  if (type == RewardType::Diamond) return "pool/shop_diamond_3";
  return RewardDisplay::PictureName(type);
}

void PurchaseView::SetContent(const Purchase& purchase, std::function<void()> onYes) {
  m_onYes = std::move(onYes);
  // Both reward types stand for cards of a tower. For other types m_tower becomes None whatever
  // purchase.tower holds, and that alone selects the branch below.
  const bool isTower = purchase.type == RewardType::Viza || purchase.type == RewardType::Tower;
  m_tower = isTower ? purchase.tower : VizaType::None;
  glow->SetActive(m_tower != VizaType::None);
  // The view can be filled again for another offer. The branch for other rewards doesn't touch
  // these two objects, so without this reset the gauge of the previous tower would stay visible
  // next to a pile of coins.
  vizaGauge->Object().SetActive(false);
  newObject->SetActive(false);
  if (m_tower != VizaType::None) {
    ShowTower(purchase.amount);
    amountText->text = "";
  } else {
    cardsText->text = "";
    picture->sprite = PictureNameOf(purchase.type);
    amountText->text = Texts::GetCommonInt(purchase.amount);
  }
  const bool isFree = purchase.price == PriceType::Free;
  priceIcon->Object().SetActive(!isFree);
  if (!isFree) priceIcon->sprite = PictureNames::InFolder("currency", purchase.price);
  priceText->text =
      isFree ? std::string(Texts::shopDailyDealRefreshFree()) : Texts::GetCommonInt(purchase.priceAmount);
  // Undoes what SetContentResult and DisablePurchase may have done for the previous offer.
  yesButton->Object().SetActive(true);
  yesButton->interactable = true;
  collectedObject->SetActive(false);
  SetPending(false);
}

void PurchaseView::ShowTower(int amount) {
  const auto owned = PlayerData::instance().GetViza(m_tower);
  picture->sprite = UIPools::GetVizaInventorySprite(m_tower);
  cardsText->text = Format("x{0}", amount);
  vizaGauge->Object().SetActive(owned.has_value());
  newObject->SetActive(!owned);
  if (owned) vizaGauge->SetGauge(RarityRule::GetRarity(m_tower), owned->ClassLevel, owned->Count);
}

void PurchaseView::DisablePurchase() { yesButton->interactable = false; }

void PurchaseView::OnYesPressed() {
  if (m_onYes) m_onYes();
}

// ---- After the purchase

void PurchaseView::SetContentResult(const AddedResult& added) {
  yesButton->Object().SetActive(false);
  collectedObject->SetActive(true);
  SetPending(false);
  // The list is empty for a reward without cards. Otherwise the first entry is enough, as a
  // Purchase names just one tower.
  if (!added.towers.empty()) AnimateCardsIntoGauge(added.towers.front().amount);
}

/// Counts the bought cards down while the gauge rises. The player's record already includes them.
void PurchaseView::AnimateCardsIntoGauge(int cards) {
  constexpr float kAnimationSeconds = 0.5f;
  const InventoryViza owned = PlayerData::instance().GetTower(m_tower);
  vizaGauge->Object().SetActive(true);
  newObject->SetActive(false);
  vizaGauge->SetGauge(RarityRule::GetRarity(m_tower), owned.ClassLevel, owned.Count,
                      {.gained = cards, .duration = kAnimationSeconds});
  // Lasts as long as the gauge's animation, so that both end together. The tween passes fractions,
  // which are shown as whole cards: 7.6 left reads "x8". At the end the text is cleared instead of
  // staying at "x0".
  TweenValue(Object(), static_cast<float>(cards), 0,
             [this](float left) { cardsText->text = Format("x{0:F0}", left); },
             {.seconds = kAnimationSeconds, .onEnd = [this] { cardsText->text = ""; }});
}

}  // namespace Viza
