/*
 * Opens a series of chests one after the other and ends with pages of everything gained.
 * SetContents stores the chests and starts OpenChest, which plays the animation and then creates
 * the boxes for the rewards. The next and skip buttons move through the boxes; after them,
 * ShowNextChestOrResult starts the routine for the following chest or calls ShowResult.
 * m_chestIndex tells which chest is open, and m_boxes holds its boxes and is empty during the
 * animation. Once m_isShowingResult is set, the next button closes the popup instead.
 */
#include "popups/progression/chest_unboxing_popup.h"

#include <algorithm>
#include <variant>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/sound/play_sound.h"
#include "player/changes/player_data_manager.h"
#include "popups/progression/chest_unboxing_progress.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/common.h"
#include "texts/enum_texts.h"
#include "widgets/cards/result_card.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/effect_legend_back.h"
#include "widgets/scaling_list/f_scroll_rect.h"
#include "widgets/scaling_list/temp_direction_item.h"
#include "widgets/ui_page_controller.h"

namespace Viza {

REGISTER_COMPONENT(ChestUnboxingPopup);

// AddCard and PlaceCards must both use this value. PlaceCards arranges 12 cards in 3 rows of 4.
static constexpr std::size_t kCardsPerPage = 12;

static Rarity RarityOf(const AddedTower& tower) { return RarityRule::GetRarity(tower.towerType); }

/// Returns the towers and kings of a chest in the order in which they appear. With `sortsByRarity`, towers
/// are sorted by rarity. With `areLegendsLast`, legends come after the kings.
static std::vector<std::variant<AddedTower, AddedKingTower>> CardsOf(const AddedResult& chest,
                                                                     bool sortsByRarity,
                                                                     bool areLegendsLast) {
  std::vector<AddedTower> towers = chest.towers;
  if (sortsByRarity) std::ranges::stable_sort(towers, {}, RarityOf);
  // Everything from the first legend on goes behind the kings, so this needs sorted towers, and
  // the callers ask for it only together with sorting. For example, a common tower, a legend and a
  // king come out as common, king, legend.
  const auto legends = areLegendsLast ? std::ranges::find(towers, Rarity::Legend, RarityOf) : towers.end();
  std::vector<std::variant<AddedTower, AddedKingTower>> cards(towers.begin(), legends);
  cards.insert(cards.end(), chest.kingTowers.begin(), chest.kingTowers.end());
  cards.insert(cards.end(), legends, towers.end());
  return cards;
}

// Adds up the currencies, and joins entries of the same kind at the place of the first: 40 Fire
// and later 10 Fire become one entry of 50.
static AddedResult MergeChests(const std::vector<AddedResult>& chests) {
  AddedResult all;
  const auto add = [](auto& rewards, const auto& reward, auto kind) {
    const auto same = std::ranges::find(rewards, reward.*kind, kind);
    if (same == rewards.end()) {
      rewards.push_back(reward);
    } else {
      same->amount += reward.amount;
    }
  };
  for (const AddedResult& chest : chests) {
    for (const RewardAmountField& reward : kRewardAmountFields) all.*reward.amount += chest.*reward.amount;
    for (const AddedTower& tower : chest.towers) add(all.towers, tower, &AddedTower::towerType);
    for (const AddedKingTower& king : chest.kingTowers)
      add(all.kingTowers, king, &AddedKingTower::kingTowerType);
  }
  return all;
}

void ChestUnboxingPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
  boxList->OnItemViewed.Add(this, &ChestUnboxingPopup::OnBoxReached);
  boxList->OnAllItemViewed.Add(this, [this] { skipButton->SetActive(false); });
}

void ChestUnboxingPopup::SetContent(ChestType chestType, AddedResult added, bool sortsByRarity) {
  added.chestId = NameOf(chestType);
  SetContents({std::move(added)}, sortsByRarity);
}

// Expects at least one chest, because OpenChest reads the first without a test. The contents and
// the index must be set before the routine starts, since it uses them.
void ChestUnboxingPopup::SetContents(std::vector<AddedResult> contents, bool sortsByRarity) {
  AppService::Tracking().Event(
      "ChestUnboxingPopup", {{"class", "ChestUnboxingPopup"}, {"function", "SetContent"}, {"flow", "START"}});
  m_contents = std::move(contents);
  m_chestIndex = 0;
  m_isShowingResult = false;
  m_sortsByRarity = sortsByRarity;
  std::vector<ChestType> types;
  for (const AddedResult& chest : m_contents) types.push_back(ChestTypeHelper::GetChestType(chest.chestId));
  progress->BindChests(types);
  StartRoutine(OpenChest(), m_openingRoutine);
}

void ChestUnboxingPopup::Preview() {
  SetContents({{.coin = 1'500,
                .diamond = 30,
                .chestId = "kingsDeath",
                .towers = {{.towerType = VizaType::Sniper, .amount = 12},
                           {.towerType = VizaType::SolarWind, .amount = 8},
                           {.towerType = VizaType::Architect, .amount = 1}},
                .kingTowers = {{.kingTowerType = KingTowerType::Frozen, .amount = 1}}},
               {.chestId = "gold", .towers = {{.towerType = VizaType::Fire, .amount = 40}}},
               {.chestId = "epic", .towers = {{.towerType = VizaType::Wind, .amount = 25}}}});
}

void ChestUnboxingPopup::PreviewResult() {
  Preview();
  // Otherwise the routine would go on to add boxes behind the result.
  m_openingRoutine.Stop();
  ShowResult();
}

// ---- Opening the chests

Routine ChestUnboxingPopup::OpenChest() {
  // In seconds.
  constexpr float kOpenSeconds = 0.6f, kOpenWithLegendSeconds = 1.1f, kFirstBoxDelay = 0.16f;
  const bool hasLegend = std::ranges::count(m_contents[m_chestIndex].towers, Rarity::Legend, RarityOf) > 0;
  const std::string& chestId = m_contents[m_chestIndex].chestId;
  const ChestBoxType box = ChestTypeHelper::GetChestBoxType(chestId);
  titleText->text = Texts::GetChestName(chestId);
  chestBody->sprite = UIPools::GetImageSprite(box, "_main");
  chestLid->sprite = UIPools::GetImageSprite(box, "_lid");
  chestLidOpen->sprite = UIPools::GetImageSprite(box, "_lid_open");
  effectRadialShine->SetActive(!ChestTypeHelper::HasAdditiveTexture(box));
  boxList->Clear();
  // While this is empty, OnNextPressed ignores presses, so nobody can step through the boxes of
  // the previous chest.
  m_boxes.clear();
  stage->SetActive(true);
  cardPages->Object().SetActive(false);
  skipButton->SetActive(false);
  remainingCard->SetActive(false);
  nextButton->SetActive(false);
  nextText->text = Texts::next();
  progress->SetCurrentChest(m_chestIndex);
  effectLegendBack->SetRarity(Rarity::None);
  chestAnimator->Play(hasLegend ? "OpenWithLegend" : "Open");
  CallAfter(0.16f, [] { PlaySound("ChestUnboxLand"); });
  // Boxes appear 0.6 + 0.16 = 0.76 seconds after the start, or 1.1 + 0.16 = 1.26 with a legend.
  co_await Seconds{hasLegend ? kOpenWithLegendSeconds : kOpenSeconds};

  PlaySound("ChestOpen");
  co_await Seconds{kFirstBoxDelay};
  nextButton->SetActive(true);
  AddBoxes(m_contents[m_chestIndex]);
  skipButton->SetActive(m_boxes.size() > 2);
  // A chest without rewards has nothing to press through. This stays the last step, because it may
  // start the next chest's routine in m_openingRoutine, which stands for this one.
  if (m_boxes.empty()) ShowNextChestOrResult();
}

/// Returns how much of this reward the player had before the current chest: the amount displayed in the lobby
/// and the contents of the earlier chests.
int ChestUnboxingPopup::CountOwnedBefore(const RewardAmountField& reward) const {
  // With 1,000 coins displayed and 200 in the first chest, the coin box of the second chest starts
  // from 1,200.
  int owned = PlayerDataManager::instance().GetDisplayedCount(reward.counter);
  for (std::size_t i = 0; i < m_chestIndex; ++i) owned += m_contents[i].*reward.amount;
  return owned;
}

void ChestUnboxingPopup::AddBoxes(const AddedResult& chest) {
  for (const RewardAmountField& reward : kRewardAmountFields)
    if (const int amount = chest.*reward.amount; amount > 0)
      AddBox().SetAsCurrency(reward.type, amount, CountOwnedBefore(reward));
  // The cards that the player hasn't seen yet. The player's data already contains them, but a box's gauge
  // must not count the cards of later boxes. So each box takes its own cards out of this list, and its gauge
  // leaves out the rest.
  AddedResult hidden =
      MergeChests({m_contents.begin() + static_cast<std::ptrdiff_t>(m_chestIndex), m_contents.end()});
  // Returns what is left for later boxes. With 12 Sniper here and 5 in a later chest, `hidden`
  // starts at 17 and this box leaves out 5. The search finds an entry each time, because `hidden`
  // was merged from a range that includes this chest.
  const auto subtractCards = [](auto& all, const auto& card, auto kind) {
    return std::ranges::find(all, card.*kind, kind)->amount -= card.amount;
  };
  for (const auto& card : CardsOf(chest, m_sortsByRarity, m_sortsByRarity)) {
    if (const auto* tower = std::get_if<AddedTower>(&card))
      AddBox().SetAsViza(*tower, subtractCards(hidden.towers, *tower, &AddedTower::towerType));
    if (const auto* king = std::get_if<AddedKingTower>(&card))
      AddBox().SetAsKingTower(*king, subtractCards(hidden.kingTowers, *king, &AddedKingTower::kingTowerType));
  }
  boxList->Init();
  UpdateRemainingBoxes();
}

/// Shows how many boxes come after the last one that the player has seen. Also shows the legendary effect if
/// the next box is legendary.
void ChestUnboxingPopup::UpdateRemainingBoxes() {
  // Searches from the back, so the distance equals the number of boxes after the last one seen. Of
  // 5 boxes with the second seen last, 3 remain and the next has index 5 - 3 = 2. If none has been
  // seen, all 5 remain and the next has index 0.
  const auto last =
      std::find_if(m_boxes.rbegin(), m_boxes.rend(), [](const auto& box) { return box->HasBeenViewed(); });
  const auto remaining = static_cast<std::size_t>(last - m_boxes.rbegin());
  remainingCard->SetActive(remaining > 0);
  remainingText->text = std::to_string(remaining);
  const bool isLegendNext = remaining > 0 && m_boxes[m_boxes.size() - remaining]->IsLegend();
  effectLegendBack->SetRarity(isLegendNext ? Rarity::Legend : Rarity::None);
}

/// Animates the chest for each box but the first, which appears with the opening animation.
void ChestUnboxingPopup::OnBoxReached() {
  if (boxList->ViewedCount() > 1) chestAnimator->Play("Give");
  UpdateRemainingBoxes();
}

// m_boxes must keep the order of the list, because the indices of FindNearestItem and SetFocus are
// used for both.
TempDirectionItem& ChestUnboxingPopup::AddBox() {
  return *m_boxes.emplace_back(
      Instantiate("cards/BoxedReward", boxList->content.Get()).Get<TempDirectionItem>());
}

void ChestUnboxingPopup::OnNextPressed() {
  if (m_isShowingResult) {
    // Presses in the first second are ignored, so tapping quickly through the boxes doesn't close
    // the result unseen.
    if (m_readingTime.IsOver()) Close();
    return;
  }
  if (m_boxes.empty()) return;  // the chest is still opening
  const int shown = boxList->FindNearestItem();
  // The player must see the content first.
  if (!m_boxes[static_cast<std::size_t>(shown)]->IsSkippable()) return;
  if (shown + 1 < static_cast<int>(m_boxes.size())) return boxList->SetFocus(shown + 1);
  ShowNextChestOrResult();
}

// Jumps to the first legend that isn't open yet, and leaves the chest only when there is none.
void ChestUnboxingPopup::OnSkipPressed() {
  const auto next =
      std::ranges::find_if(m_boxes, [](const auto& box) { return box->IsLegend() && !box->IsOpen(); });
  if (next != m_boxes.end()) return boxList->SetFocus(static_cast<int>(next - m_boxes.begin()));
  ShowNextChestOrResult();
}

void ChestUnboxingPopup::ShowNextChestOrResult() {
  if (m_chestIndex + 1 < m_contents.size()) {
    ++m_chestIndex;
    StartRoutine(OpenChest(), m_openingRoutine);
  } else if (m_contents.size() == 1 && m_boxes.empty()) {
    // A single chest without boxes has no result to show. With several chests the result appears
    // even if the last one was empty.
    Close();
  } else {
    ShowResult();
  }
}

// ---- The result

void ChestUnboxingPopup::ShowResult() {
  const AddedResult all = MergeChests(m_contents);
  m_isShowingResult = true;
  m_readingTime.Begin(1);  // the result stays visible for at least a second
  titleText->text = Texts::gainedItem();
  nextButton->SetActive(true);
  nextText->text = Texts::confirm();
  stage->SetActive(false);
  remainingCard->SetActive(false);  // may still be visible if the player has skipped boxes
  progress->SetResult();
  effectLegendBack->SetRarity(Rarity::None);
  skipButton->SetActive(false);
  cardPages->Object().SetActive(true);
  for (const Ref<ResultCard>& card : m_cards) card->Object().SetActive(false);
  // AddCard hands out cards from index 0 again, so the ones hidden above are reused before new
  // ones are made.
  m_usedCardCount = 0;
  for (const RewardAmountField& reward : kRewardAmountFields)
    if (all.*reward.amount > 0) AddCard().SetAsCurrency(reward.type, all.*reward.amount);
  const bool hasSingleChest = m_contents.size() == 1;
  // Only a single chest can put legends behind the kings. The merged result of several chests
  // keeps the kings at the end.
  for (const auto& card : CardsOf(all, m_sortsByRarity, m_sortsByRarity && hasSingleChest)) {
    if (const auto* tower = std::get_if<AddedTower>(&card)) AddCard().SetAsViza(*tower);
    if (const auto* king = std::get_if<AddedKingTower>(&card)) AddCard().SetAsKing(*king);
  }
  PlaceCards();
  cardPages->SetTarget(0);
}

/// Arranges the cards of each page in rows of similar length, and scales them to fit.
void ChestUnboxingPopup::PlaceCards() {
  constexpr std::size_t kMaxColumns = 4;
  constexpr Vec2 kCellSize{240, 276};
  constexpr float kMaxScale = 1.3f;
  const auto& pages = cardPages->Pages();
  for (std::size_t page = 0; page < pages.size(); ++page) {
    // The inner max keeps the unsigned difference from going below zero. With 14 cards, page 0
    // gets 12, page 1 gets 2, and page 2 gets max(14, 24) - 24 = 0.
    const std::size_t first = page * kCardsPerPage,
                      count = std::min(kCardsPerPage, std::max(m_usedCardCount, first) - first);
    pages[page]->SetActive(count > 0);
    if (count == 0) continue;
    // Both divisions round up. 5 cards give 2 rows and 3 columns, so rows of 3 and 2 instead of 4
    // and 1.
    const std::size_t rows = (count + kMaxColumns - 1) / kMaxColumns, columns = (count + rows - 1) / rows;
    for (std::size_t i = 0; i < count; ++i) {
      const std::size_t row = i / columns, cardsInRow = std::min(columns, count - row * columns);
      // Centres each row by its own length. With 5 cards, the second row holds 2, at x = -120 and
      // 120, while the first has -240, 0 and 240. The rows lie at y = 138 and -138.
      m_cards[first + i]->Object().SetLocalPosition(
          kCellSize * Vec2{static_cast<float>(i % columns) - static_cast<float>(cardsInRow - 1) / 2,
                           static_cast<float>(rows - 1) / 2 - static_cast<float>(row)});
    }
    const Vec2 space = pages[page]->Size(),
               needed = kCellSize * Vec2{static_cast<float>(columns), static_cast<float>(rows)};
    // A few cards grow to 1.3 times their size at most, and many shrink. 12 cards need 960 by 828,
    // so a page 720 wide and 828 high is scaled to 0.75.
    const float size = std::min({kMaxScale, space.x / needed.x, space.y / needed.y});
    pages[page]->scale = {size, size};
  }
}

/// Returns the next card to fill. The cards of the first page appear one after the other.
ResultCard& ChestUnboxingPopup::AddCard() {
  constexpr float kCardInterval = 0.1f;  // seconds between two cards
  const std::size_t index = m_usedCardCount++;
  if (index == m_cards.size()) {
    // A card's page depends on its index, so a reused card is already on the right one. With two
    // pages, index 13 belongs to page 1.
    const auto& pages = cardPages->Pages();
    SceneObject& page = *pages[std::min(index / kCardsPerPage, pages.size() - 1)];
    m_cards.emplace_back(Instantiate("cards/ResultCard", &page).Get<ResultCard>());
  }
  const Ref<ResultCard> card = m_cards[index];
  // Cards of later pages are visible at once. On the first page, index 0 appears after 0.1 seconds
  // and index 11 after 1.2.
  card->Object().SetActive(index >= kCardsPerPage);
  if (index < kCardsPerPage)
    CallAfter(kCardInterval * static_cast<float>(index + 1), [card] {
      card->Object().SetActive(true);
      PlaySound("ChestUnboxLand", 0.5f);
    });
  return *card;
}

}  // namespace Viza
