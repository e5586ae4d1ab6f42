#include "popups/shop/shop_deal_popup.h"

#include "core/content/example_content.h"
#include "core/images/picture_names.h"
#include "core/popups/alert_popup.h"
#include "engine/format.h"
#include "engine/motion/tween.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/rarity_rule.h"
#include "texts/texts.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopDealPopup);

static PlayerData_DailyDeal Deals() {
  return PlayerData::instance().dailyDeal.value_or(PlayerData_DailyDeal{});
}

void ShopDealPopup::OnCreated() {
  Popup::OnCreated();
  PlayerData::instance().DailyDealChanged.Add(this, &ShopDealPopup::OnDailyDealChanged);
}

void ShopDealPopup::SetContent(const CommonReward& deal, Action onYes) {
  m_onYes = std::move(onYes);
  m_isCollected = false;
  m_dealsOf = Deals().updatedAt;
  m_tower = deal.type == RewardType::Viza || deal.type == RewardType::Tower ? deal.vizaType : VizaType::None;
  glow->SetActive(m_tower != VizaType::None);
  vizaGauge->Object().SetActive(false);
  newObject->SetActive(false);
  if (m_tower != VizaType::None) {
    ShowTower(deal.amount);
    amountText->text = "";
  } else {
    cardsText->text = "";
    picture->sprite = deal.type == RewardType::Diamond ? "pool/shop_diamond_3" : "pool/shop_coin_2";
    amountText->text = Texts::GetCommonInt(deal.amount);
  }
  const bool isFree = deal.price == PriceType::Free;
  priceSign->Object().SetActive(!isFree);
  if (!isFree) priceSign->sprite = PictureNames::Named("currency", deal.price);
  priceText->text =
      isFree ? std::string(Texts::shopDailyDealRefreshFree()) : Texts::GetCommonInt(deal.priceAmount);
  yesButton->Object().SetActive(true);
  collectedObject->SetActive(false);
  SetPending(false);
}

void ShopDealPopup::ShowTower(int amount) {
  const auto owned = PlayerData::instance().GetViza(m_tower);
  picture->sprite = UIPools::GetVizaInventorySprite(m_tower);
  cardsText->text = Format("x{0}", amount);
  vizaGauge->Object().SetActive(owned.has_value());
  newObject->SetActive(!owned);
  if (owned) vizaGauge->SetGauge(RarityRule::GetRarity(m_tower), owned->ClassLevel, owned->Count);
}

void ShopDealPopup::SetPending(bool isPending) {
  yesButton->interactable = !isPending;
  loadingObject->SetActive(isPending);
  priceObject->SetActive(!isPending);
}

void ShopDealPopup::OnYesPressed() {
  if (m_onYes) m_onYes();
}

// ---- The purchase is done

void ShopDealPopup::SetContentResult(const AddedResult& added) {
  m_isCollected = true;
  yesButton->Object().SetActive(false);
  collectedObject->SetActive(true);
  SetPending(false);
  const Vec2 from = picture->Object().WorldPosition();
  if (added.coin > 0) PlayerCache::UpdateCoins(added.coin, from, true, false, FlyingType::Mass);
  if (added.diamond > 0) PlayerCache::UpdateDiamonds(added.diamond, from, true, false, FlyingType::Mass);
  if (!added.towers.empty()) CountDown(added.towers.front().amount);
}

/// The cards go over into the gauge. The player's record holds them already.
void ShopDealPopup::CountDown(int cards) {
  constexpr float kSeconds = 0.5f;
  const InventoryViza owned = PlayerData::instance().GetTower(m_tower);
  vizaGauge->Object().SetActive(true);
  newObject->SetActive(false);
  vizaGauge->SetGauge(RarityRule::GetRarity(m_tower), owned.ClassLevel, owned.Count,
                      {.gained = cards, .duration = kSeconds});
  TweenValue(Object(), static_cast<float>(cards), 0,
             [this](float left) { cardsText->text = Format("x{0:F0}", left); },
             {.seconds = kSeconds, .onEnd = [this] { cardsText->text = ""; }});
}

// ---- New deals come once a day

/// Shortly before, nothing can be bought any more.
void ShopDealPopup::OnFrame() {
  constexpr int kSeconds = 10;
  if (m_isCollected || !m_second.HasBegun()) return;
  if (Deals().nextRefreshTimestamp - TimeHelper::NowTimestamp() <= kSeconds) SetPending(true);
}

void ShopDealPopup::OnDailyDealChanged() {
  if (!IsOpened() || m_isCollected || Deals().updatedAt == m_dealsOf) return;
  Close();
  AlertPopup::Open(Texts::alertPopupBuyDailyDealFailedTitle(),
                   Texts::alertPopupBuyDailyDealFailedWithRefresh());
}

void ShopDealPopup::Preview() {
  LoadExampleContent();
  PlayerData::instance().normalTowers = {{{VizaType::Soul, 3}, 12}};
  PlayerData::instance().dailyDeal = {.nextRefreshTimestamp = TimeHelper::NowTimestamp() + 1000};
  SetTitle(Texts::GetVizaInfo(VizaType::Soul).fullName);
  SetContent({.type = RewardType::Viza, .vizaType = VizaType::Soul, .amount = 8, .priceAmount = 800}, {});
}
void ShopDealPopup::PreviewNew() {
  Preview();
  SetContent({.type = RewardType::Viza, .vizaType = VizaType::Joker, .amount = 1, .priceAmount = 35'000}, {});
}
void ShopDealPopup::PreviewFree() {
  Preview();
  SetTitle(Texts::shopBunchOfCoins());
  SetContent({.type = RewardType::Coin, .price = PriceType::Free, .amount = 25'000}, {});
}
void ShopDealPopup::PreviewCollected() {
  Preview();
  SetContentResult({.towers = {{VizaType::Soul, 8}}});
}

}  // namespace Viza
