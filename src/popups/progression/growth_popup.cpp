/*
 * Compares the current deck with a suggested one and carries out the suggestion on request.
 * SetPopup stores the suggestion and sets the parts that depend on its kind. Refresh then checks
 * it against the player's data and either closes the popup or draws both decks, plus the gains for
 * an upgrade. It also prepares what the buttons act on, the slot and levels in m_suggestion and
 * the price in m_cost, so it has to run before a press.
 */
#include "popups/progression/growth_popup.h"

#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/towers/info_item.h"
#include "battle/ui/towers/viza_upgrade_property.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "popups/progression/growth_card.h"
#include "popups/progression/tower_upgrade.h"
#include "popups/progression/upgrade_popup.h"
#include "popups/progression/viza_info_popup.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/stat_texts.h"
#include "texts/towers.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {

REGISTER_COMPONENT(GrowthPopup);

void GrowthPopup::OnCreated() {
  Popup::OnCreated();
  TowerUpgrade::RefreshOnAccountChange(*this, &GrowthPopup::Refresh);
  for (const auto* cards : {&beforeTowers, &afterTowers})
    for (const Ref<GrowthCard>& card : *cards)
      card->OnVizaSelected = [](CollectionViza& selected) {
        Spotlight::sceneCommand()->OpenPopup<VizaInfoPopup>(
            [&](VizaInfoPopup& popup) { popup.SetPopup(selected.Type(), true); });
      };
}

void GrowthPopup::SetPopup(const GrowthSuggestion& suggestion) {
  m_suggestion = suggestion;
  const bool isUpgrade = suggestion.type == GrowthPopupType::Upgrade;
  title->text = isUpgrade ? Texts::growthPopupUpgradeTitle() : Texts::growthPopupReplaceTitle();
  desc->text = isUpgrade ? Texts::growthPopupUpgradeDesc() : Texts::growthPopupReplaceDesc();
  upgradeButton->SetActive(isUpgrade);
  useButton->SetActive(!isUpgrade);
  affectObject->SetActive(isUpgrade);
  Refresh();
}

/// Updates the popup. Closes it if the suggestion is outdated, for example because the player has followed it
/// on another machine.
void GrowthPopup::Refresh() {
  const PlayerData& player = PlayerData::instance();
  const VizaType type = m_suggestion.towerType;
  const bool isUpgrade = m_suggestion.type == GrowthPopupType::Upgrade;
  const InventoryViza tower = player.GetTower(type);
  // An upgrade's slot and level count are worked out anew, because the deck, cards or coins may
  // have changed since the suggestion was made. A replacement keeps the slot it was given.
  if (isUpgrade) {
    m_suggestion.slot = player.GetVizaIndexFromVizaType(type);
    m_suggestion.addLevel = RarityRule::GetUpgradableLevel(RarityRule::GetRarity(type), tower.ClassLevel,
                                                           tower.Count, player.Coins());
  }
  // An upgrade needs the tower in the deck and a replacement needs it outside, so one comparison
  // covers both. An upgrade also ends here if not even one level is possible.
  if (player.IsOnCurrentDeck(type) != isUpgrade || (isUpgrade && m_suggestion.addLevel < 1)) return Close();
  ShowDecks();
  if (isUpgrade) ShowGains();
}

void GrowthPopup::ShowDecks() {
  // An arrow at x = 120 puts the label at -88, and one at 0 or further left puts it at 88.
  constexpr float kLabelOffset = 88;
  const PlayerData& player = PlayerData::instance();
  const bool isUpgrade = m_suggestion.type == GrowthPopupType::Upgrade;
  const std::vector<VizaType>& towers = player.CurrentDeck()->Dices;
  // The limit comes from the deck and beforeTowers, so afterTowers needs at least as many cards as
  // beforeTowers.
  for (std::size_t i = 0; i < std::min(towers.size(), beforeTowers.size()); ++i) {
    const bool isChanged = static_cast<int>(i) == m_suggestion.slot;
    const int level = player.GetTower(towers[i]).ClassLevel;
    beforeTowers[i]->Show(towers[i], level, isChanged);
    // Both rows start with the current tower. Only the changed slot is then overwritten in the
    // second row.
    afterTowers[i]->Show(towers[i], level, isChanged);
    if (!isChanged) continue;
    if (isUpgrade) {
      afterTowers[i]->Show(towers[i], level + m_suggestion.addLevel, true);
    } else {
      afterTowers[i]->Show(m_suggestion.towerType, player.GetTower(m_suggestion.towerType).ClassLevel, true);
    }
    // This has to follow the last Show for the card, which clears the focus.
    afterTowers[i]->SetFocus(true);
    const float arrowX = beforeTowers[i]->Object().GetOrAddRect().position.x;
    arrow->GetOrAddRect().position.x = arrowX;
    // Places the label on the side of the arrow that has more space.
    addedLevelsText->Object().GetOrAddRect().position.x = arrowX > 0 ? -kLabelOffset : kLabelOffset;
  }
  // A single level gets no number: an addLevel of 1 leaves the label empty, and 3 gives "+3".
  addedLevelsText->text = isUpgrade && m_suggestion.addLevel > 1 ? Format("+{0}", m_suggestion.addLevel) : "";
}

void GrowthPopup::ShowGains() {
  const VizaType type = m_suggestion.towerType;
  const Rarity rarity = RarityRule::GetRarity(type);
  const int level = PlayerData::instance().GetTower(type).ClassLevel, addLevel = m_suggestion.addLevel;
  // Kept in a field so that OnUpgradePressed passes on the same price that the label shows.
  m_cost = RarityRule::GetQuickCostCoin(rarity, level, addLevel);
  upgradeCostCoinLabel->text = ToText(m_cost, "N0");

  std::size_t row = 0;
  // Properties that the upgrade leaves alone are skipped. The gain is scaled by the number of
  // levels, so an upgradeValue of 5 with an addLevel of 3 is shown as 15. affectItems needs a row
  // for each improved property and one more for the critical damage.
  for (const auto& property : GetVizaUpgradeProperties(*VizaPool::GetVizaBase(type, level), 1, std::nullopt))
    if (property && property->upgradeValue != 0)
      affectItems[row++]->SetItem(property->sprite, property->title,
                                  VizaHelper::GetText(property->value, property->unit, false),
                                  VizaHelper::GetText(property->upgradeValue * static_cast<float>(addLevel),
                                                      property->upgradeUnit, true));
  affectItems[row++]->SetItem("stat/critical_increase_rate", UpgradePopup::CriticalDamageTitle(),
                              Format("{0}%", PlayerData::instance().criticalDamage()),
                              Format("+{0}%", RarityRule::GetQuickCriticalDamage(rarity, level, addLevel)));
  // With two improved properties, row ends at 3, so rows 0 to 2 are visible. The others may still
  // hold texts from an earlier call.
  for (std::size_t i = 0; i < affectItems.size(); ++i) affectItems[i]->Object().SetActive(i < row);
}

// The result of UpdateDeck decides only about the sound. The popup closes either way.
void GrowthPopup::OnUsePressed() {
  if (PlayerData::instance().UpdateDeck(m_suggestion.slot, m_suggestion.towerType))
    PlaySound("EquipTowerToBag");
  Close();
}

void GrowthPopup::OnUpgradePressed() {
  const VizaType type = m_suggestion.towerType;
  const int addLevel = m_suggestion.addLevel;
  // The callback holds copies of type and addLevel, so the result popup reports the levels that
  // were requested even if Refresh has changed m_suggestion in the meantime.
  TowerUpgrade::Upgrade(type, addLevel, m_cost, upgradeButton->WorldPosition(),
                        [self = Ref<GrowthPopup>(this), type, addLevel] {
                          CloseSafely(self.Get());
                          UpgradePopup::Open(type, addLevel);
                        });
}

void GrowthPopup::Preview() {
  PlayerData& player = PlayerData::instance();
  using enum VizaType;
  player.decks = {{KingTowerType::Frozen, {Fire, Electric, Wind, SolarWind, Speed}}};
  player.normalTowers.clear();
  for (const VizaType type : player.decks[0].Dices) player.normalTowers.push_back({{type, 3, 0}, 400});
  player.coins = 70'000;
  // Refresh replaces the slot and level count given here with values from the sample data above.
  SetPopup({GrowthPopupType::Upgrade, 3, 2, SolarWind});
}
void GrowthPopup::PreviewReplace() {
  // Supplies the sample deck. Sniper isn't in it, so the replacement passes the check in Refresh.
  Preview();
  SetPopup({GrowthPopupType::Replace, 0, 0, VizaType::Sniper});
}

}  // namespace Viza
