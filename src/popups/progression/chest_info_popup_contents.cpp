/*
 * Switches between two states of a chest: the current one in m_chest and the next level in
 * m_nextChest. ShowLevel fills m_nextChest and its list in advance, so SetNextLevelShown only has
 * to change what is visible and rewrite the currencies. The purchase count follows the slider:
 * OnCoopSliderChanged limits the position to what the player's tickets allow, then updates
 * m_chestCount, the price and the labels together. The previews run the same paths with example
 * data.
 */
#include <algorithm>
#include <array>

#include "core/content/example_content.h"
#include "core/objects/engine_extensions.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "popups/progression/chest_content_list.h"
#include "popups/progression/chest_contents.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/progression/coop_slider_unit.h"
#include "popups/progression/possible_towers_bubble.h"
#include "rules/battles/coop_rule.h"
#include "rules/color_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "texts/modes.h"
#include "texts/ranking.h"
#include "texts/text_formats.h"
#include "widgets/cards/viza_gauge.h"

// The part of ChestInfoPopup that displays the contents and the chest's level, and lets the player choose how
// many chests to buy.

namespace Viza {

/// Shows the chest's contents at its next level or at the current one.
void ChestInfoPopup::SetNextLevelShown(bool isNextLevel) {
  possibleTowersBubble->Hide();
  // A chest with only coins or diamonds has no card rows, so its empty list is hidden.
  infoArea->Object().SetActive(!isNextLevel && !CardRowsOf(m_chest).empty());
  nextInfoArea->Object().SetActive(isNextLevel);
  if (isNextLevel) {
    ShowCurrencies(m_nextChest, &m_chest);
  } else {
    ShowCurrencies(m_chest, nullptr);
  }
}

void ChestInfoPopup::ShowCurrencies(const Chest& chest, const Chest* comparedWith) {
  // `rangeOf` is a member function pointer, so the same steps read coins or diamonds from either
  // chest.
  const auto show = [&](const Ref<SceneObject>& plate, const Ref<Label>& text, auto rangeOf) {
    const std::array<int, 2> range = (chest.*rangeOf)();
    plate->SetActive(range[1] > 0);
    // A range of 100 to 100 reads "x 100", and one of 100 to 250 reads "x 100 ~ 250".
    text->text =
        range[0] == range[1] ? Format("x {0:N0}", range[0]) : Format("x {0:N0} ~ {1:N0}", range[0], range[1]);
    text->colour = comparedWith && (comparedWith->*rangeOf)() != range ? ColorHelper::UpgradeColor : kWhite;
  };
  show(coinObject, coinAmountText, &Chest::CoinRange);
  show(diamondObject, diamondAmountText, &Chest::DiamondRange);
}

// ---- The chest bought with tickets, and the previews

/// Shows the chest's level and the progress to the next one. Also prepares the contents at the next level for
/// SetNextLevelShown. Does nothing at the highest level.
void ChestInfoPopup::ShowLevel() {
  const int bought = PlayerData::instance().CardChestBuyCount(),
            level = QuorinChestRule::GetChestLevel(bought);
  if (level >= QuorinChestRule::MAX_CHEST_LEVEL) return;
  // The gauge covers the current level alone: if its bounds were 10 and 30, 12 purchases would
  // fill 2 of 20.
  const int from = QuorinChestRule::GetChestBuyCount(level - 1),
            to = QuorinChestRule::GetChestBuyCount(level);
  chestLevelArea->SetActive(true);
  currentChestLevelLabel->text = Format(Texts::dungeonLevelShortFormat(), level);
  nextChestLevelLabel->text = Format(Texts::dungeonLevelShortFormat(), level + 1);
  chestLevelGauge->SetGauge(bought - from, to - from);
  // `to` is the purchase count at which the next level starts, so passing it instead of `bought`
  // yields the chest of that level.
  m_nextChest =
      TrophyRule::GetCardChest(TitleData::instance().garage(), PlayerData::instance().BattleTrophy(), to)
          .chest;
  nextInfoArea->Show(m_nextChest, *possibleTowersBubble, &m_chest);
}

static constexpr std::array kChestCounts{1, 2, 5, 10};

void ChestInfoPopup::ShowChestCountSlider() {
  const int owned = PlayerData::instance().CoopTickets();
  coopSliderObject->SetActive(true);
  // Needs at least as many units as there are counts, here four. Slider values start at 1, so
  // index 2, for 5 chests, is value 3.
  for (std::size_t i = 0; i < kChestCounts.size(); ++i) {
    const int tickets = CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), kChestCounts[i]);
    coopSliderUnits[i]->SetUnit(kChestCounts[i], tickets, owned >= tickets,
                                [this, i] { coopSlider->SetValue(static_cast<float>(i + 1)); });
  }
  holdingTicketText->text =
      std::string(Texts::holdingTicketText()) + " : " + Texts::GetCommonInt(owned, true);
  coopSlider->SetSilently(1);
  OnCoopSliderChanged();
}

/// Returns the index in `kChestCounts` of the largest number of chests that the player can pay for, or 0 if
/// they can't pay for any.
static std::size_t LastAffordableStep() {
  const int owned = PlayerData::instance().CoopTickets();
  std::size_t step = kChestCounts.size() - 1;
  // Starts from the largest count: if 10 chests cost too much and 5 don't, the result is 2.
  while (step > 0 &&
         CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), kChestCounts[step]) > owned)
    --step;
  return step;
}

void ChestInfoPopup::OnCoopSliderChanged() {
  // With the slider at 4 and tickets for 2 chests at most, the smaller index 1 wins: the slider
  // returns to 2 and m_chestCount becomes 2.
  const std::size_t step = std::min(static_cast<std::size_t>(coopSlider->Value()) - 1, LastAffordableStep());
  coopSlider->SetSilently(static_cast<float>(step + 1));
  m_chestCount = kChestCounts[step];
  for (std::size_t i = 0; i < coopSliderUnits.size(); ++i) coopSliderUnits[i]->SetFocused(i == step);
  priceText->text =
      Texts::GetCommonInt(CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), m_chestCount));
  chestAmountText->text = m_chestCount > 1 ? Format("x{0}", m_chestCount) : "";
}

void ChestInfoPopup::Preview() {
  LoadExampleContent();
  PlayerData::instance().gameProgress.Set(ProgressType::BuyCoopChest, 12);
  PlayerData::instance().ticket.CoopReward = 96;
  SetPopupAsQuoriChest(TrophyRule::GetCardChest(TitleData::instance().garage(), 900, 12), {}, {});
}
void ChestInfoPopup::PreviewNextLevel() {
  // Comes first, because ShowLevel fills m_nextChest on the way.
  Preview();
  SetNextLevelShown(true);
}
void ChestInfoPopup::PreviewClaimable() {
  LoadExampleContent();
  SetPopupAsEarned("gold", *TrophyRule::GetChest(TitleData::instance().garage(), "gold", 900, 0), true, {},
                   {});
}
void ChestInfoPopup::PreviewRank() {
  const Chest chest{
      .coin = 12'000, .diamond = 500, .towers = {{Rarity::Legend, 1, 3, 100, {VizaType::SolarWind}}}};
  SetPopupAsRankReward(std::string(Texts::leaderboardRankReward()), chest, "pool/rank_chest_2", {});
}
void ChestInfoPopup::PreviewUnavailable() {
  using enum VizaType;
  // The legends are named here, so CardRowsOf doesn't look up unlocked ones. The common row has no
  // towers and therefore no info button.
  const Chest chest{.id = "diamond",
                    .diamond = 20,
                    .towers = {{Rarity::Common, 5, 1'200, 100, {}},
                               {Rarity::Legend, 1, 1, 100, {SolarWind, Joker, Digital}}}};
  SetPopupAsDailyDeal("diamond", chest, PriceType::Ruby, 12'000, false, {}, {});
}

}  // namespace Viza
