#include "battle/ui/towers/viza_info.h"

#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/towers/info_item.h"
#include "battle/ui/towers/viza_upgrade_property.h"
#include "core/images/picture_names.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/tower_kind.h"
#include "rules/towers/viza_helper.h"
#include "texts/enum_texts.h"
#include "texts/rarity_texts.h"
#include "texts/towers.h"

namespace Viza {

REGISTER_COMPONENT(VizaInfo);

void VizaInfo::OnFrame() {
  if (m_subject.ConsumeTouch()) Close();
}

void VizaInfo::Close() {
  if (m_subject.Close()) animator->SetBool("Open", false);
}

bool VizaInfo::TryOpen(const Info& info) {
  OnFrame();
  if (!m_subject.TryOpen(info)) return false;
  animator->SetBool("Open", true);
  animator->Play("Open");
  return true;
}

void VizaInfo::OpenWithFieldTower(const NormalTowerBase& tower) {
  if (!TryOpen({tower.vizaType, tower.player, tower.fieldPosition})) return;
  const bool isOwnTower = tower.player->IsPlayerSelf();
  const int powerUp = tower.GetTowerPowerUp();
  Show(tower, tower.vizaType, isOwnTower && tower.player->HasViza(tower.vizaType), powerUp,
       tower.GetDamage(powerUp));
}

void VizaInfo::ShowReservedVizaInfo() {
  const auto info = std::exchange(reservedVizaInfo, std::nullopt);
  if (!info) return Close();
  const VizaType type = info->vizaType;
  const std::unique_ptr<NormalTowerBase> tower = NormalTowerBase::Make(type);
  if (!tower || !TryOpen(*info)) return;
  const Battle* battle = GetBattle();
  tower->SetClassLevel(battle ? battle->Player.GetVizaClassLevel(type) : 1);
  tower->infoPowerUp = battle ? battle->Player.GetVizaPowerUp(type) : 1;
  Show(*tower, type, info->full && battle && battle->Player.HasViza(type), tower->infoPowerUp, std::nullopt);
}

void VizaInfo::Show(const NormalTowerBase& tower, VizaType type, bool detailed, int powerUp,
                    std::optional<std::int64_t> damage) {
  const Texts::VizaInfo texts = Texts::GetVizaInfo(type);
  vizaCard->sprite = PictureNames::TowerCard(type);
  nameText->text = texts.fullName;
  descriptionText->text = texts.desc;
  rarityText->text = Texts::GetRarity(RarityRule::GetRarity(type));
  familyText->text = Texts::vizaInfoTypes[VizaHelper::GetFamily(type)];

  infoItems[0]->SetItem("stat/target", Texts::vizaInfoTarget(),
                        Texts::vizaInfoTargets[TowerKind::Of(type).target]);
  const auto properties = GetVizaUpgradeProperties(tower, powerUp, damage);
  for (std::size_t i = 1; i < infoItems.size(); ++i) {
    const auto& property = properties[i - 1];
    infoItems[i]->Object().SetActive(detailed && property);
    if (detailed && property) infoItems[i]->SetItem(*property);
  }
  animator->SetBool("Short", !detailed);
}

void VizaInfo::ShowExample(VizaType type) {
  const std::unique_ptr<NormalTowerBase> tower = NormalTowerBase::Make(type);
  animator->SetBool("Open", true);
  Show(*tower, type, true, 2, 1'240);
}

}  // namespace Viza
