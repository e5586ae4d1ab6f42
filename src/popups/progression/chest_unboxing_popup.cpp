#include "popups/progression/chest_unboxing_popup.h"

#include <algorithm>
#include <cmath>

#include "core/images/picture_names.h"
#include "core/sound/play_sound.h"
#include "player/changes/player_cache.h"
#include "rules/towers/rarity_rule.h"
#include "texts/texts.h"
#include "widgets/cards/result_card.h"

namespace Viza {

REGISTER_COMPONENT(ChestUnboxingPopup);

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
  chestImage->sprite = PictureNames::Chest(chest.chestType);
  titleText->text = Texts::chestNames[chest.chestType];
  for (const Ref<ResultCard>& card : m_cards) card->Object().SetActive(false);
  m_filled = 0;
  if (chest.addedCoins > 0) NextCard().SetAsCurrency(RewardType::Coin, chest.addedCoins);
  if (chest.addedDiamonds > 0) NextCard().SetAsCurrency(RewardType::Diamond, chest.addedDiamonds);
  std::ranges::stable_sort(chest.addedTowers, {},  // the most precious comes last
                           [](const AddedTower& tower) { return RarityRule::GetRarity(tower.towerType); });
  for (const AddedTower& tower : chest.addedTowers) NextCard().SetAsViza(tower);
  for (const AddedKingTower& king : chest.addedKingTowers) NextCard().SetAsKing(king);
  constexpr float kRoom = 3;  // rows of full size
  const float rows = std::ceil(static_cast<float>(m_filled) / static_cast<float>(cardList->columns));
  const float size = std::min(1.0f, kRoom / std::max(rows, 1.0f));
  cardList->Object().scale = {size, size};
}

/// Each appears a little after the one before.
ResultCard& ChestUnboxingPopup::NextCard() {
  constexpr float kFirst = 0.35f, kNext = 0.12f;  // seconds
  if (m_filled == m_cards.size()) {
    SceneObject& made = Instantiate("cards/ResultCard", &cardList->Object());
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
