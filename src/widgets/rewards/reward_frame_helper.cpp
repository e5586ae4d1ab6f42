#include "widgets/rewards/reward_frame_helper.h"

#include "rules/rewards/reward_type.h"
#include "rules/towers/rarity_rule.h"

namespace Viza::RewardFrameHelper {

RewardRarity GetFrameRarity(RewardType type) {
  switch (type) {
    case RewardType::CommonChest:
      return RewardRarity::Common;
    case RewardType::CoopTicket:
    case RewardType::MirrorTicket:
    case RewardType::CoopAdmission:
    case RewardType::DungeonHeart:
      return RewardRarity::Uncommon;
    case RewardType::Coin:
    case RewardType::KingTower:
    case RewardType::RareChest:
    case RewardType::CommonKingTowerChest:
    case RewardType::Emoticon:
    case RewardType::PlatinumTicket:
      return RewardRarity::Rare;
    case RewardType::Diamond:
    case RewardType::EpicChest:
      return RewardRarity::Epic;
    case RewardType::LegendChest:
    case RewardType::LegendaryDarkChest:
    case RewardType::LegendaryDragonChest:
    case RewardType::LegendaryLightChest:
    case RewardType::SpecialChest:
      return RewardRarity::Legend;
    default:
      return RewardRarity::None;
  }
}

RewardRarity GetTowerFrameRarity(RewardType type, VizaType tower) {
  const bool isTower = type == RewardType::Tower || type == RewardType::Viza;
  return isTower ? ConvertToRewardRarity(RarityRule::GetRarity(tower)) : RewardRarity::None;
}

RewardRarity GetChestFrameRarity(ChestType chest) {
  switch (chest) {
    case ChestType::Common:
    case ChestType::Class1:
    case ChestType::Class2:
    case ChestType::Class3:
    case ChestType::Class4:
    case ChestType::Class5:
    case ChestType::Class6:
    case ChestType::Class7:
    case ChestType::Class8:
    case ChestType::Class9:
    case ChestType::Class10:
    case ChestType::SeasonCommon:
      return RewardRarity::Common;
    case ChestType::Rare:
    case ChestType::Card:
    case ChestType::Support:
    case ChestType::SeasonRare:
      return RewardRarity::Rare;
    case ChestType::Epic:
    case ChestType::Gold:
    case ChestType::Diamond:
    case ChestType::Platinum:
    case ChestType::Starter:
    case ChestType::SeasonEpic:
    case ChestType::SeasonKingTower:
      return RewardRarity::Epic;
    case ChestType::Legend:
    case ChestType::KingsDeath:
    case ChestType::KingsLegacy:
    case ChestType::KingsBirth:
    case ChestType::QueensLegacy:
    case ChestType::SeasonLegend:
    case ChestType::SeasonSpecial:
      return RewardRarity::Legend;
    default:
      return RewardRarity::None;
  }
}

RewardRarity ConvertToRewardRarity(Rarity rarity) {
  switch (rarity) {
    case Rarity::Common:
      return RewardRarity::Common;
    case Rarity::Rare:
      return RewardRarity::Rare;
    case Rarity::Epic:
      return RewardRarity::Epic;
    case Rarity::Legend:
      return RewardRarity::Legend;
    default:
      return RewardRarity::None;
  }
}

Rarity ConvertToRarity(RewardRarity rarity) {
  switch (rarity) {
    case RewardRarity::Common:
    case RewardRarity::Uncommon:
      return Rarity::Common;
    case RewardRarity::Rare:
      return Rarity::Rare;
    case RewardRarity::Epic:
      return Rarity::Epic;
    case RewardRarity::Legend:
      return Rarity::Legend;
    default:
      return Rarity::None;
  }
}

}  // namespace Viza::RewardFrameHelper
