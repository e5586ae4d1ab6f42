#include "widgets/rewards/reward_display.h"

#include "core/images/picture_colours.h"
#include "core/images/picture_names.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_records.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_type_helper.h"
#include "rules/rewards/shop.h"
#include "texts/enum_texts.h"
#include "texts/rarity_texts.h"
#include "texts/reward_type_extensions.h"

namespace Viza::RewardDisplay {

namespace {

std::string TowerName(VizaType tower) { return std::string(Texts::GetVizaInfo(tower).fullName); }
std::string KingName(KingTowerType king) { return std::string(Texts::GetKingTextInfo(king).fullName); }

}  // namespace

std::string PictureName(RewardType type) {
  if (RewardTypeHelper::IsCurrencyType(type)) return PictureNames::InFolder("currency", type);
  if (ChestTypeHelper::IsChest(type)) return PictureNames::Chest(ChestTypeHelper::GetChestType(type));
  return "";
}

std::string PictureName(const RewardItem& reward) {
  if (const auto* tower = dynamic_cast<const VizaReward*>(&reward))
    return PictureNames::TowerCard(tower->vizaType);
  if (const auto* king = dynamic_cast<const KingTowerReward*>(&reward))
    return PictureNames::King(king->kingTowerType);
  if (const auto* emoticon = dynamic_cast<const EmoticonReward*>(&reward))
    return PictureNames::Emoticon(emoticon->emoticonType);
  return PictureName(reward.type);
}

std::string PictureName(const TrophyReward& reward) {
  switch (reward.type) {
    case RewardType::Viza:
    case RewardType::Tower:
      return PictureNames::TowerCard(reward.vizaType);
    case RewardType::KingTower:
      return PictureNames::King(reward.kingTowerType);
    case RewardType::Chest:
      return PictureNames::Chest(ChestTypeHelper::GetChestType(reward.chest.id));
    default:
      return PictureName(reward.type);
  }
}

std::string PictureName(const MailReward& reward) {
  switch (reward.type) {
    case RewardType::Viza:
    case RewardType::Tower:
      return PictureNames::TowerCard(reward.towerType);
    case RewardType::KingTower:
      return PictureNames::King(reward.kingTowerType);
    case RewardType::Emoticon:
      return PictureNames::Emoticon(reward.emoticonType);
    case RewardType::Chest:
      return PictureNames::Chest(ChestTypeHelper::GetChestType(reward.chestId));
    default:
      return PictureName(reward.type);
  }
}

std::string Name(RewardType type) {
  if (ChestTypeHelper::IsChest(type))
    return std::string(Texts::GetChestName(ChestTypeHelper::GetChestType(type)));
  return std::string(RewardTypeExtensions::ToName(type));
}

std::string Name(const RewardItem& reward) {
  if (const auto* tower = dynamic_cast<const VizaReward*>(&reward)) return TowerName(tower->vizaType);
  if (const auto* king = dynamic_cast<const KingTowerReward*>(&reward)) return KingName(king->kingTowerType);
  return Name(reward.type);
}

std::string Name(const TrophyReward& reward) {
  switch (reward.type) {
    case RewardType::Viza:
    case RewardType::Tower:
      return TowerName(reward.vizaType);
    case RewardType::KingTower:
      return KingName(reward.kingTowerType);
    case RewardType::Chest:
      return std::string(Texts::GetChestName(reward.name));
    default:
      return Name(reward.type);
  }
}

void WriteName(Label& label, Rarity rarity, std::string_view name) {
  static const Gradient kGold = Gradient::FromText("#FFF6C8 #FFB020");
  const bool isGolden = Texts::GetGradientEnabled(rarity);
  label.text = name.empty() ? Texts::GetRarity(rarity) : name;
  label.colour = isGolden ? kWhite : ColourOf(rarity);
  label.gradient = isGolden ? kGold : Gradient();
}

}  // namespace Viza::RewardDisplay
