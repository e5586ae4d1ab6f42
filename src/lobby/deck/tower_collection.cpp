#include "lobby/deck/tower_collection.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "rules/towers/rarity_rule.h"
#include "texts/towers.h"
#include "widgets/cards/collection_viza.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {

REGISTER_COMPONENT(TowerCollection);

static std::vector<InventoryViza> OwnedTowers() {
  std::vector<InventoryViza> towers = PlayerData::instance().NormalTowers();
  std::erase_if(towers, [](const InventoryViza& tower) { return !VizaPool::IsCollectible(tower.VizaType); });
  return towers;
}

void PublishUpgradeableTowers() {
  const PlayerData& player = PlayerData::instance();
  for (const InventoryViza& tower : OwnedTowers()) {
    const Rarity rarity = RarityRule::GetRarity(tower.VizaType);
    const bool canUpgrade = player.IsOnCurrentDeck(tower.VizaType) &&
                            RarityRule::IsUpgradable(rarity, tower.ClassLevel, tower.Count) &&
                            player.Coins() >= RarityRule::GetNextCostCoin(rarity, tower.ClassLevel);
    AppService::UINotification().Publish(NotificationType::TowerUpgradeable, static_cast<int>(tower.VizaType),
                                         canUpgrade ? 1 : 0);
  }
}

/// Shows a card for each tower. Cards that aren't needed are hidden and reused later.
template <class Card, class Towers, class Bind>
static void FillCards(std::vector<Ref<Card>>& cards, const std::string& card, SceneObject& group,
                      const Towers& towers, Bind bind) {
  while (cards.size() < towers.size()) cards.emplace_back(Instantiate(card, &group).template Get<Card>());
  for (std::size_t i = 0; i < cards.size(); ++i) {
    cards[i]->Object().SetActive(i < towers.size());
    if (i < towers.size()) bind(*cards[i], towers[i]);
  }
}

void TowerCollection::Refresh() {
  criticalText->text =
      Format(Texts::deckPanelCriticalDamageFormat(), PlayerData::instance().criticalDamage());
  ShowOwnedTowers();
  ShowLockedTowers();
}

void TowerCollection::ShowOwnedTowers() {
  const PlayerData& player = PlayerData::instance();
  std::vector<InventoryViza> towers = OwnedTowers();
  Sort(towers, m_order);
  orderText->text = TextOf(m_order);
  FillCards(dices, cardTemplate.name, *unlockedGroup, towers,
            [&](CollectionViza& shown, const InventoryViza& tower) {
              shown.OnVizaSelected = [this](CollectionViza& selected) { OnTowerSelected(selected.Type()); };
              shown.SetViza(tower.VizaType, tower.ClassLevel);
              shown.SetCount(tower.Count);
              shown.SetIsUsingOnDeck();
              shown.SetLimited(player.IsLimited(tower.VizaType));
              shown.SetGaugeAnimationEnabled(m_areGaugesAnimated);
            });
}

void TowerCollection::ShowLockedTowers() {
  std::vector<VizaType> types = VizaPool::GetCollectibleTypes();
  std::erase_if(types, [](VizaType type) { return PlayerData::instance().GetViza(type).has_value(); });
  std::ranges::stable_sort(types, {}, RarityRule::GetRarity);
  FillCards(lockedDices, lockedCardTemplate.name, *lockedGroup, types, [&](LockedViza& shown, VizaType type) {
    shown.OnVizaSelected = [this](LockedViza& selected) { OnTowerSelected(selected.Type()); };
    shown.SetViza(type, 1);
  });
  lockedTitle->SetActive(!types.empty());
}

void TowerCollection::RefreshDeckMarks() {
  for (const Ref<CollectionViza>& shown : dices) shown->SetIsUsingOnDeck();
}

void TowerCollection::OnSelectOrderButton() {
  m_order = NextOf(m_order);
  ShowOwnedTowers();
}

void TowerCollection::SetGaugesAnimated(bool playing) {
  m_areGaugesAnimated = playing;
  for (const Ref<CollectionViza>& shown : dices) shown->SetGaugeAnimationEnabled(playing);
}

void TowerCollection::Preview() {
  OnTowerSelected = [](VizaType) {};
  Refresh();
}

}  // namespace Viza
