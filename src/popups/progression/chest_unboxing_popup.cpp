#include "popups/progression/chest_unboxing_popup.h"

#include <algorithm>

#include "core/images/picture_names.h"
#include "core/sound/play_sound.h"
#include "player/changes/player_cache.h"
#include "rules/towers/rarity_rule.h"
#include "texts/texts.h"
#include "widgets/cards/result_card.h"

namespace Viza {

REGISTER_COMPONENT(ChestUnboxingPopup);

static constexpr float kOpens = 0.6f;  // seconds after it has appeared

void ChestUnboxingPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void ChestUnboxingPopup::SetContent(ChestType chestType, const AddedResult& added) {
  SetContents({{chestType, added.towers, added.kingTowers, added.coin, added.diamond}});
}

void ChestUnboxingPopup::SetContents(std::vector<ChestUnboxingContentParam> contents) {
  m_contents = std::move(contents);
  m_shown = 0;
  onClose.Add(this, &ChestUnboxingPopup::AddToCounters);
  ShowChest();
}

void ChestUnboxingPopup::AddToCounters() {
  PlayerCache& cache = PlayerCache::instance();
  for (const ChestUnboxingContentParam& chest : m_contents) {
    if (chest.addedCoins > 0)
      cache.UpdateCoins(chest.addedCoins, m_effectPosition, true, chest.granted.IsCounted(),
                        FlyingType::Mass);
    if (chest.addedDiamonds > 0)
      cache.UpdateDiamonds(chest.addedDiamonds, m_effectPosition, true, chest.granted.IsCounted(),
                           FlyingType::Mass);
  }
}

void ChestUnboxingPopup::OnNextPressed() {
  if (++m_shown < m_contents.size()) return ShowChest();
  Close();
}

void ChestUnboxingPopup::Preview() {
  SetContents({{.chestType = ChestType::KingsDeath,
                .addedTowers = {{.towerType = VizaType::Sniper, .amount = 12},
                                {.towerType = VizaType::SolarWind, .amount = 8},
                                {.towerType = VizaType::Architect, .amount = 1}},
                .addedKingTowers = {{.kingTowerType = KingTowerType::Frozen, .amount = 1}},
                .addedCoins = 1'500,
                .addedDiamonds = 30}});
}

void ChestUnboxingPopup::ShowChest() {
  ChestUnboxingContentParam chest = m_contents[m_shown];
  const std::string picture = PictureNames::Chest(chest.chestType);
  chestImage->sprite = picture + "_main";
  lid->sprite = picture + "_lid";
  openLid->sprite = picture + "_lid_open";
  chestAnimator->Play("Open");
  CallAfter(this, kOpens, [] { PlaySound("ChestOpen"); });
  titleText->text = Texts::chestNames[chest.chestType];
  for (const Ref<ResultCard>& card : m_cards) card->Object().SetActive(false);
  m_filled = 0;
  if (chest.addedCoins > 0) NextCard().SetAsCurrency(RewardType::Coin, chest.addedCoins);
  if (chest.addedDiamonds > 0) NextCard().SetAsCurrency(RewardType::Diamond, chest.addedDiamonds);
  std::ranges::stable_sort(chest.addedTowers, {},  // the most precious comes last
                           [](const AddedTower& tower) { return RarityRule::GetRarity(tower.towerType); });
  for (const AddedTower& tower : chest.addedTowers) NextCard().SetAsViza(tower);
  for (const AddedKingTower& king : chest.addedKingTowers) NextCard().SetAsKing(king);
  PlaceCards();
}

/// In rows that are about equally long, as large as there is room for.
void ChestUnboxingPopup::PlaceCards() {
  constexpr std::size_t kAcross = 4;
  constexpr Vec2 kCell{240, 276};
  constexpr float kLargest = 1.3f;
  const std::size_t rows = std::max<std::size_t>(1, (m_filled + kAcross - 1) / kAcross);
  const std::size_t across = std::max<std::size_t>(1, (m_filled + rows - 1) / rows);
  for (std::size_t i = 0; i < m_filled; ++i) {
    const std::size_t row = i / across, ofRow = std::min(across, m_filled - row * across);
    m_cards[i]->Object().SetLocalPosition(
        kCell * Vec2{static_cast<float>(i % across) - static_cast<float>(ofRow - 1) / 2,
                     static_cast<float>(rows - 1) / 2 - static_cast<float>(row)});
  }
  const Vec2 room = cardList->Size(),
             needed = kCell * Vec2{static_cast<float>(across), static_cast<float>(rows)};
  const float size = std::min({kLargest, room.x / needed.x, room.y / needed.y});
  cardList->scale = {size, size};
}

/// Each appears a little after the one before.
ResultCard& ChestUnboxingPopup::NextCard() {
  constexpr float kFirst = kOpens + 0.1f, kNext = 0.12f;  // seconds
  if (m_filled == m_cards.size()) {
    SceneObject& made = Instantiate("cards/ResultCard", cardList.Get());
    made.SetActive(false);
    m_cards.emplace_back(made.Get<ResultCard>());
  }
  const Ref<ResultCard> card = m_cards[m_filled];
  CallAfter(this, kFirst + kNext * static_cast<float>(m_filled++), [this, card, shown = m_shown] {
    if (shown != m_shown) return;
    card->Object().SetActive(true);
    PlaySound("ChestUnboxLand", 0.5f);
  });
  return *card;
}

}  // namespace Viza
