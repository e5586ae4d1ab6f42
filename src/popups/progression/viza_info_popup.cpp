#include "popups/progression/viza_info_popup.h"

#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/towers/info_item.h"
#include "battle/ui/towers/skill_row.h"
#include "battle/ui/towers/viza_upgrade_property.h"
#include "core/app_service.h"
#include "core/images/picture_colours.h"
#include "core/platform/tracking_manager.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "popups/progression/normal_tower_skill_list_popup.h"
#include "popups/progression/tower_upgrade.h"
#include "popups/progression/upgrade_popup.h"
#include "rules/color_helper.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/tower_kind.h"
#include "rules/towers/viza_helper.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/rarity_texts.h"
#include "texts/stat_texts.h"
#include "texts/towers.h"
#include "widgets/cards/deck_viza.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {

REGISTER_COMPONENT(VizaInfoPopup);

void VizaInfoPopup::SetPopup(VizaType type, bool buttonless, std::function<void()> onUse) {
  currentTowerType = type;
  m_hidesButtons = buttonless;
  onUseClick = std::move(onUse);
  Refresh();
}

void VizaInfoPopup::Refresh() {
  const VizaType type = currentTowerType;
  const InventoryViza owned = PlayerData::instance().GetTower(type);
  const Rarity rarity = RarityRule::GetRarity(type);
  const Texts::VizaInfo texts = Texts::GetVizaInfo(type);
  collectionViza->SetViza(type, owned.ClassLevel);
  collectionViza->SetCount(owned.Count);
  collectionViza->SetIsUsingOnDeck();
  collectionViza->SetLimited(PlayerData::instance().IsLimited(type));
  glow->colour = ColourOf(type).WithAlpha(glow->colour.a);
  nameText->text = texts.fullName;
  descriptionText->text = texts.desc;
  familyText->text = Texts::vizaInfoTypes[VizaHelper::GetFamily(type)];
  rarityText->text = Texts::GetRarity(rarity);
  rarityText->colour = ColorHelper::FromColorCode(ColorHelper::GetRarityColorHexAlt(rarity));

  if (const auto tower = VizaPool::GetVizaBase(type, owned.ClassLevel)) {
    ShowNumbers(*tower, !RarityRule::IsMaxClassLevel(rarity, owned.ClassLevel));
    ShowSkills(*tower);
  }
  ShowButtons();
}

void VizaInfoPopup::ShowNumbers(const NormalTowerBase& tower, bool canGrow) {
  infoItems[0]->SetItem("stat/target", Texts::vizaInfoTarget(),
                        Texts::vizaInfoTargets[TowerKind::Of(currentTowerType).target]);
  classHead->SetActive(canGrow);
  const auto properties = GetVizaUpgradeProperties(tower, 1, std::nullopt);
  for (std::size_t i = 0; i < properties.size(); ++i) {
    InfoItem& row = *infoItems[i + 1];
    row.Object().SetActive(properties[i].has_value());
    if (!properties[i]) continue;
    VizaUpgradeProperty property = *properties[i];
    if (!canGrow) property.upgradeValue = 0;
    row.SetItem(property);
  }
  const int gain =
      RarityRule::GetNextCriticalDamage(RarityRule::GetRarity(currentTowerType), tower.classLevel);
  infoItems.back()->SetItem("stat/critical_increase_rate", UpgradePopup::CriticalDamageTitle(),
                            Format("{0}%", PlayerData::instance().criticalDamage()),
                            gain > 0 ? Format("+{0}%", gain) : "");
}

void VizaInfoPopup::ShowSkills(const NormalTowerBase& tower) {
  const std::vector<TowerSkill> skills = tower.TowerSkills();
  for (std::size_t i = 0; i < skillItems.size(); ++i) {
    skillItems[i]->Object().SetActive(i < skills.size());
    if (i < skills.size())
      skillItems[i]->Show(skills[i], RarityRule::GetRarity(currentTowerType), tower.classLevel);
  }
}

void VizaInfoPopup::ShowButtons() {
  const PlayerData& player = PlayerData::instance();
  const InventoryViza owned = player.GetTower(currentTowerType);
  const Rarity rarity = RarityRule::GetRarity(currentTowerType);
  const bool canUse =
      !m_hidesButtons && onUseClick && owned.Count > 0 && !player.IsOnCurrentDeck(currentTowerType);
  const bool canUpgrade = !m_hidesButtons && RarityRule::IsUpgradable(rarity, owned.ClassLevel, owned.Count);
  currentQuickAddLevel =
      RarityRule::GetUpgradableLevel(rarity, owned.ClassLevel, owned.Count, player.Coins());
  const bool canQuickUpgrade = canUpgrade && currentQuickAddLevel > 1;

  useButton->Object().SetActive(canUse);
  upgradeObject->SetActive(canUpgrade);
  quickUpgradeObject->SetActive(canQuickUpgrade);
  buttonsObject->SetActive(canUse || canUpgrade);

  m_cost = RarityRule::GetNextCostCoin(rarity, owned.ClassLevel);
  m_quickCost = RarityRule::GetQuickCostCoin(rarity, owned.ClassLevel, currentQuickAddLevel);
  TowerUpgrade::ShowPrice(*upgradeButton, *upgradeCostText, m_cost, canUpgrade);
  quickUpgradeText->text = Format("{0} +{1}", Texts::upgradeText(), currentQuickAddLevel);
  quickUpgradeCostText->text = ToText(m_quickCost, "N0");
}

void VizaInfoPopup::OnUsePressed() {
  if (onUseClick) onUseClick();
  Close();
}

void VizaInfoPopup::Upgrade(int addLevel, int coins) {
  const VizaType type = currentTowerType;
  TowerUpgrade::Upgrade(
      type, addLevel, coins, upgradeButton->Object().WorldPosition(), [=, self = Ref<VizaInfoPopup>(this)] {
        const std::string kind(NameOf(type));
        if (addLevel == 1) {
          AppService::Tracking().Event("act_inv_upgrade", {{"viza_type", kind}});
        } else {
          AppService::Tracking().Event("act_inv_upgrade_quick",
                                       {{"viza_type", kind}, {"add_level", std::to_string(addLevel)}});
          CloseSafely(self.Get());  // all possible levels have been bought
        }
        UpgradePopup::Open(type, addLevel);
      });
}

void VizaInfoPopup::OnSkillsPressed() {
  Spotlight::sceneCommand()->OpenPopup<NormalTowerSkillListPopup>([this](NormalTowerSkillListPopup& popup) {
    popup.Setup(currentTowerType, PlayerData::instance().GetTower(currentTowerType).ClassLevel);
  });
}

void VizaInfoPopup::OnCreated() {
  Popup::OnCreated();
  TowerUpgrade::RefreshOnAccountChange(*this, &VizaInfoPopup::Refresh);
}

void VizaInfoPopup::Preview() {
  PlayerData::instance().normalTowers = {{{VizaType::SolarWind, 2, 0}, 60}};
  PlayerData::instance().coins = 250'000;
  SetPopup(VizaType::SolarWind, false, [] {});
}
void VizaInfoPopup::PreviewTooFewCoins() {
  PlayerData::instance().normalTowers = {{{VizaType::Electric, 5, 0}, 400}};
  PlayerData::instance().coins = 20;
  SetPopup(VizaType::Electric);
}
void VizaInfoPopup::PreviewMaxLevel() {
  PlayerData::instance().normalTowers = {{{VizaType::Growth, 9, 0}, 60}};
  SetPopup(VizaType::Growth, false, [] {});
}

}  // namespace Viza
