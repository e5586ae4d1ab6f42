#include "lobby/shop/gacha_offer.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/gacha_component.h"
#include "player/player_data.h"
#include "popups/rewards/reward_queue.h"
#include "popups/shop/probability_popup.h"
#include "popups/shop/shop_purchase.h"
#include "rules/rewards/gacha_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/rarity_texts.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "texts/text_getter.h"
#include "widgets/goods/pending_cover.h"

namespace Viza {

static constexpr float kRaritySizeFactor = 1.4f;  // relative to the text around it

namespace {

struct GachaKind {
  GachaChestType type;
  GachaInfo TitleData_Gacha::* info;
  UserGachaInfo PlayerData_Gacha::* player;
  Texts::TextGetter name;
};
constexpr GachaKind kGachaKinds[] = {
    {GachaChestType::Quorin, &TitleData_Gacha::quorin, &PlayerData_Gacha::quorin, Texts::gacha_quorinChest},
    {GachaChestType::Platinum, &TitleData_Gacha::platinum, &PlayerData_Gacha::platinum,
     Texts::gacha_platinumChest},
    {GachaChestType::Legendary, &TitleData_Gacha::legendary, &PlayerData_Gacha::legendary,
     Texts::gacha_legendaryChest}};

const GachaKind& GachaKindOf(GachaChestType type) {
  return *std::ranges::find(kGachaKinds, type, &GachaKind::type);
}

}  // namespace

GachaOffer::GachaOffer(GachaChestType type)
    : m_type(type),
      m_info(&(TitleData::instance().gacha().*GachaKindOf(type).info)),
      m_playerInfo(&(PlayerData::instance().gacha.*GachaKindOf(type).player)) {}

std::string_view GachaOffer::Name() const { return GachaKindOf(m_type).name(); }

std::string GachaOffer::GetContentsText() const {
  std::vector<Rarity> rarities;
  for (const RarityDistribution& part : m_info->probDists)
    if (!part.chanceUp) rarities.push_back(part.rarity);
  if (rarities.empty()) return "";
  std::string first, last;
  Texts::GetRarityRichTextAlt(rarities, first, last, kRaritySizeFactor);
  return Format(Texts::gacha_containsFormat(), first, last);
}

std::vector<std::string> GachaOffer::GetGuaranteeTexts() const {
  std::vector<std::string> lines;
  for (const auto& [rarity, count] : m_info->guarantees) {
    const auto index = static_cast<std::size_t>(rarity);
    const int opened = index < m_playerInfo->guarantees.size() ? m_playerInfo->guarantees[index] : 0;
    // `count` may have been reduced since the last chests were opened.
    const int left = std::max(count - opened, 1);
    lines.push_back(Format(Texts::gacha_guaranteesFormat(), left,
                           Texts::GetSizeTagged(Texts::GetColorTaggedAlt(rarity), kRaritySizeFactor)));
  }
  return lines;
}

std::vector<VizaType> GachaOffer::ChanceUpTowers() const {
  return GachaRule::GetChanceUpTowers(*m_info, TitleData::instance().gacha().chanceUp,
                                      TimeHelper::NowTimestamp());
}

PriceAmount GachaOffer::GetSafeCost(int amount) const {
  const auto row = std::ranges::find(m_info->costs, amount, &AmountCost::amount);
  return row == m_info->costs.end() ? PriceAmount::Empty() : row->cost;
}

int GachaOffer::GetOwnedAmount(int amount) const {
  const PlayerData& player = PlayerData::instance();
  switch (GetSafeCost(amount).priceType) {
    case PriceType::Diamond:
      return player.Diamonds();
    case PriceType::CoopTicket:
      return player.CoopTickets();
    case PriceType::PlatinumTicket:
      return player.PlatinumTickets();
    default:
      return 0;
  }
}

void GachaOffer::ShowProbabilities() const {
  if (m_info->probDists.empty()) return;
  Spotlight::sceneCommand()->OpenPopup<ProbabilityPopup>([offer = *this](ProbabilityPopup& popup) {
    popup.FillNowAndDaily([=, &popup] {
      popup.BindPopup(offer.m_info->probDists, TitleData::instance().gacha().lowChance,
                      offer.ChanceUpTowers(), offer.Name());
    });
  });
}

/// Shows what the chests contained: a single tower in SingleUnboxingPopup, several in ChestUnboxingPopup.
static void ShowOpenedChests(AddedResult added) {
  if (added.towers.size() == 1)
    added.type = RewardType::Viza;
  else
    PlaySound("Purchased");
  QueueRewards({added}, {}, {}, false);
}

void GachaOffer::Open(int amount, bool isAdWatched, PendingCover& cover) const {
  const PriceAmount cost = isAdWatched ? PriceAmount{PriceType::Free} : GetSafeCost(amount);
  ShopPurchase::PlayClickSound(cost.priceType);
  // The scene runs the request, because a GachaOffer isn't a component.
  Spotlight::sceneCommand()->StartRoutine(GachaComponent::OpenGacha(
      m_type, amount, cost, isAdWatched, ShopPurchase::CoverOffer(cover), ShowOpenedChests,
      [](const CloudScriptError& error) { ShopPurchase::ShowRequestError(error.Reason); }));
}

}  // namespace Viza
