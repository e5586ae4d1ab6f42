#include "popups/progression/chest_unboxing_popup.h"

#include <algorithm>

#include "core/images/picture_names.h"
#include "core/sound/play_sound.h"
#include "player/changes/player_cache.h"
#include "rules/towers/rarity_rule.h"
#include "texts/texts.h"
#include "widgets/rewards/reward_looks.h"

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

namespace {

struct Content {
  std::string picture;
  int amount = 0;
};

/// The most precious comes last.
std::vector<Content> InOrder(ChestUnboxingContentParam chest) {
  std::vector<Content> contents;
  if (chest.addedCoins > 0) contents.push_back({RewardLooks::Picture(RewardType::Coin), chest.addedCoins});
  if (chest.addedDiamonds > 0)
    contents.push_back({RewardLooks::Picture(RewardType::Diamond), chest.addedDiamonds});
  std::ranges::stable_sort(chest.addedTowers, {},
                           [](const AddedTower& tower) { return RarityRule::GetRarity(tower.towerType); });
  for (const AddedTower& tower : chest.addedTowers)
    contents.push_back({PictureNames::TowerCard(tower.towerType), tower.amount});
  for (const AddedKingTower& king : chest.addedKingTowers)
    contents.push_back({PictureNames::King(king.kingTowerType), king.amount});
  return contents;
}

}  // namespace

void ChestUnboxingPopup::ShowChest() {
  constexpr float kFirst = 0.35f, kNext = 0.12f;  // seconds
  const ChestUnboxingContentParam& chest = m_contents[m_shown];
  chestImage->sprite = PictureNames::Chest(chest.chestType);
  titleText->text = Texts::chestNames[chest.chestType];
  for (const Ref<SceneObject>& card : cards) card->SetActive(false);
  const std::vector<Content> contents = InOrder(chest);
  for (std::size_t i = 0; i < std::min(contents.size(), cards.size()); ++i) {
    pictures[i]->sprite = contents[i].picture;
    amounts[i]->text = Texts::GetCommonInt(contents[i].amount);
    CallAfter(this, kFirst + kNext * static_cast<float>(i), [this, i, shown = m_shown] {
      if (shown != m_shown) return;
      cards[i]->SetActive(true);
      PlaySound("ChestUnboxLand", 0.5f);
    });
  }
}

}  // namespace Viza
