#include <algorithm>
#include <utility>

#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_helper.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

template <class Tower, class Kind, class Member>
static std::optional<Tower> FindTowerOfKind(const std::vector<Tower>& towers, Kind kind, Member member) {
  const auto found = std::ranges::find(towers, kind, member);
  return found == towers.end() ? std::nullopt : std::optional<Tower>(*found);
}

std::vector<InventoryViza> PlayerData::NormalTowers() const {
  return PlayerDataHelper::MergeNormalTowerList(normalTowers, PlayerCache::instance().dices);
}
std::vector<InventoryKingTower> PlayerData::KingTowers() const {
  return PlayerDataHelper::MergeKingTowerList(kingTowers, PlayerCache::instance().kingTowers);
}

// GetViza and GetKing look into PlayerCache first, because its entry for a tower replaces the account's.

std::optional<InventoryViza> PlayerData::GetViza(VizaType type) const {
  const auto changed = FindTowerOfKind(PlayerCache::instance().dices, type, &InventoryViza::VizaType);
  return changed ? changed : FindTowerOfKind(normalTowers, type, &InventoryViza::VizaType);
}
std::optional<InventoryKingTower> PlayerData::GetKing(KingTowerType type) const {
  const auto changed =
      FindTowerOfKind(PlayerCache::instance().kingTowers, type, &InventoryKingTower::KingType);
  return changed ? changed : FindTowerOfKind(kingTowers, type, &InventoryKingTower::KingType);
}

InventoryViza PlayerData::GetTower(VizaType type) const {
  if (const auto owned = GetViza(type)) return *owned;
  InventoryViza tower;
  tower.VizaType = type;
  tower.ClassLevel = 1;
  return tower;
}

bool PlayerData::IsLimited(VizaType type) const {
  return std::ranges::any_of(additionalTowerInfos, [type](const AdditionalTowerInfo& info) {
    return info.TowerType == type && info.LimitedId > 0;
  });
}

int PlayerData::GetCountOfRarityTowers(Rarity rarity) const {
  return static_cast<int>(std::ranges::count(NormalTowers(), rarity, [](const InventoryViza& tower) {
    return RarityRule::GetRarity(tower.VizaType);
  }));
}

int PlayerData::criticalDamage() const { return RarityRule::CalcCriticalDamage(NormalTowers()); }

void PlayerData::SelectAndSaveDeck(int index) {
  if (index == selectedDeck) return;
  selectedDeck = index;
  Save(PlayerDataKey::selectedDeck);
  SelectDeckIndexChanged.Raise(index);
}

const Deck* PlayerData::CurrentDeck() const {
  // The index may be out of range, because it is stored separately from the decks.
  const auto index = static_cast<std::size_t>(selectedDeck);
  return index < decks.size() ? &decks[index] : nullptr;
}

bool PlayerData::IsOnCurrentDeck(KingTowerType type) const {
  const Deck* deck = CurrentDeck();
  return deck && deck->KingTower == type;
}

int PlayerData::GetVizaIndexFromVizaType(VizaType type) const {
  const Deck* deck = CurrentDeck();
  if (!deck) return -1;
  const auto slot = std::ranges::find(deck->Dices, type);
  return slot == deck->Dices.end() ? -1 : static_cast<int>(slot - deck->Dices.begin());
}

bool PlayerData::UpdateKingTower(KingTowerType type) {
  if (!CurrentDeck() || IsOnCurrentDeck(type)) return false;
  decks[static_cast<std::size_t>(selectedDeck)].KingTower = type;
  OnDeckEdited();
  return true;
}

bool PlayerData::UpdateDeck(int slot, VizaType type) {
  if (!CurrentDeck() || IsOnCurrentDeck(type)) return false;
  std::vector<VizaType>& towers = decks[static_cast<std::size_t>(selectedDeck)].Dices;
  if (static_cast<std::size_t>(slot) >= towers.size()) return false;
  PlayerDataManager::instance().StopSuggesting(std::exchange(towers[static_cast<std::size_t>(slot)], type));
  PlayerCache::instance().AddClientQuestCacheValue(QuestType::EquipNormalTower, 1);
  OnDeckEdited();
  return true;
}

void PlayerData::OnDeckEdited() {
  Save(PlayerDataKey::decks);
  SelectDeckIndexChanged.Raise(selectedDeck);
}

}  // namespace Viza
