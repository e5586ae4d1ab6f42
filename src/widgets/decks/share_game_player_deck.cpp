/*
 * Fills a fixed set of tower slots and a king picture from a shared deck. The slots belong to the
 * component, so the deck decides only how many of them are visible and what they show.
 */
#include "widgets/decks/share_game_player_deck.h"

#include "engine/format.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "widgets/cards/simple_viza.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShareGamePlayerDeck);

void ShareGamePlayerDeck::SetDeck(const ShareGameTowerInfo& deck) {
  kingTowerImage->sprite = UIPools::GetKingCardSprite(deck.kingTower);
  for (std::size_t i = 0; i < normalTowers.size(); ++i) {
    const bool hasTower = i < deck.decks.size();
    // With five slots and a deck of three towers, slots 3 and 4 are hidden. Towers beyond the last
    // slot aren't shown.
    normalTowers[i]->Object().SetActive(hasTower);
    if (!hasTower) continue;
    const auto& [type, classLevel, limited] = deck.decks[i];
    normalTowers[i]->SetViza(type, classLevel);
    // The displayed level depends on the tower's rarity as well as on classLevel.
    normalTowers[i]->SetLevelActive(
        true, ToText(RarityRule::GetVizaLevel(RarityRule::GetRarity(type), classLevel)));
    normalTowers[i]->SetLimited(limited);
  }
}

ShareGameTowerInfo ShareGamePlayerDeck::MakeExample() {
  return {KingTowerType::Frozen,
          {{VizaType::Fire, 7},
           {VizaType::Electric, 5},
           {VizaType::Wind, 9, true},
           {VizaType::Speed, 3},
           {VizaType::Soul, 2}}};
}

}  // namespace Viza
