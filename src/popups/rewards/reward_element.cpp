#include "popups/rewards/reward_element.h"

#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "popups/rewards/reward_info.h"
#include "rules/dungeons/dungeon_rule.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/account.h"
#include "texts/enum_texts.h"
#include "texts/text_formats.h"
#include "widgets/common_tooltip.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/reward_display.h"
#include "widgets/rewards/ui_reward_frame.h"

namespace Viza {

REGISTER_COMPONENT(RewardElementUnit);
REGISTER_COMPONENT(RewardElementTower);
REGISTER_COMPONENT(RewardElementChest);
REGISTER_COMPONENT(RewardQuorinTicket);

static void ShowAmountTooltip(const SceneObject& element, RewardType type, int amount) {
  PlaySound("Button");
  CommonTooltip::instance()->Show(element, SimpleCommonTooltipArgs::Create(type, amount));
}

// ---- Currencies and tickets

void RewardElementUnit::SetItem(RewardType type, int amount) {
  m_type = type;
  m_amount = amount;
  rewardFrame->Init(type);
  mainImage->sprite = RewardDisplay::PictureName(type);
  amountText->text = Texts::GetCommonInt(amount, amountText->rich);
}

void RewardElementUnit::OnButtonClicked() { ShowAmountTooltip(Object(), m_type, m_amount); }

void RewardQuorinTicket::SetFinalWave(int maxWave) {
  rewardFrame->Init(RewardType::CoopTicket);
  descText->text = Texts::popupProfileStatMaxWave();
  m_maxAmount = DungeonRule::wonTicket(maxWave, maxWave, true);
  amountText->text = Format("x {0}", m_maxAmount);
}

void RewardQuorinTicket::OnButtonClicked() {
  ShowAmountTooltip(Object(), RewardType::CoopTicket, m_maxAmount);
}

// ---- Rewards with a name

void NamedRewardElement::ShowNameAndAmount(Rarity rarity, std::string_view name, int amount) {
  amountText->text = "x" + Texts::GetCommonInt(amount);
  RewardDisplay::WriteName(*nameText, rarity, name);
}

void RewardElementTower::SetItem(VizaType type, int amount, bool isLimited) {
  towerType = type;
  rewardFrame->SetupTower(RewardType::Tower, type);
  mainImage->sprite = UIPools::GetVizaInventorySprite(type);
  limitedTag->SetActive(isLimited);
  ShowNameAndAmount(RarityRule::GetRarity(type), Texts::GetVizaInfo(type).name, amount);
}

void RewardElementTower::ShowInfo() const {
  if (towerType != VizaType::None)
    ShowRewardInfo(Object(), MailReward{.type = RewardType::Tower, .towerType = towerType});
}

void RewardElementChest::SetItem(std::string_view id, int amount) {
  const ChestType type = ChestTypeHelper::GetChestType(id);
  chestId = id;
  rewardFrame->SetupChest(type);
  mainImage->sprite = UIPools::GetImageSprite(ChestTypeHelper::GetChestBoxType(type));
  // Season chests have no short name, so their rarity is displayed instead. SeasonKingTower and SeasonSpecial
  // get their full name, because each has the same rarity as another season chest.
  const bool usesFullName = type == ChestType::SeasonKingTower || type == ChestType::SeasonSpecial;
  ShowNameAndAmount(RewardFrameHelper::ConvertToRarity(RewardFrameHelper::GetChestFrameRarity(type)),
                    usesFullName ? Texts::GetChestName(type) : Texts::GetShortChestName(id), amount);
}

void RewardElementChest::ShowInfo() const {
  ShowRewardInfo(Object(), MailReward{.type = RewardType::Chest, .chestId = chestId});
}

}  // namespace Viza
