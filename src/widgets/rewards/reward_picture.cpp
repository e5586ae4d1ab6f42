#include "widgets/rewards/reward_picture.h"

#include "core/images/picture_names.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_records.h"
#include "rules/rewards/reward_type_helper.h"
#include "rules/rewards/shop.h"

namespace Viza::RewardPicture {

std::string Of(RewardType type) {
  if (RewardTypeHelper::IsCurrencyType(type)) return PictureNames::Named("currency", type);
  if (ChestTypeHelper::IsChest(type)) return PictureNames::Chest(ChestTypeHelper::GetChestType(type));
  return "";
}

std::string Of(const RewardItem& reward) {
  if (const auto* tower = dynamic_cast<const VizaReward*>(&reward))
    return PictureNames::TowerCard(tower->vizaType);
  if (const auto* king = dynamic_cast<const KingTowerReward*>(&reward))
    return PictureNames::King(king->kingTowerType);
  if (const auto* emoticon = dynamic_cast<const EmoticonReward*>(&reward))
    return PictureNames::Emoticon(emoticon->emoticonType);
  return Of(reward.type);
}

std::string Of(const TrophyReward& reward) {
  switch (reward.type) {
    case RewardType::Viza:
    case RewardType::Tower:
      return PictureNames::TowerCard(reward.vizaType);
    case RewardType::KingTower:
      return PictureNames::King(reward.kingTowerType);
    case RewardType::Chest:
      return PictureNames::Chest(ChestTypeHelper::GetChestType(reward.chest.id));
    default:
      return Of(reward.type);
  }
}

std::string Of(const MailReward& reward) {
  switch (reward.type) {
    case RewardType::Viza:
    case RewardType::Tower:
      return PictureNames::TowerCard(reward.towerType);
    case RewardType::Emoticon:
      return PictureNames::Emoticon(reward.emoticonType);
    case RewardType::Chest:
      return PictureNames::Chest(ChestTypeHelper::GetChestType(reward.chestId));
    default:
      return Of(reward.type);
  }
}

}  // namespace Viza::RewardPicture
