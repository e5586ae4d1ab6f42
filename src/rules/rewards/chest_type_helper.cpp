#include "rules/rewards/chest_type_helper.h"

#include "engine/log.h"
#include "engine/read_number.h"
#include "engine/string_utils.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"

namespace Viza::ChestTypeHelper {

namespace {

std::optional<ChestType> FindType(std::string_view name) {
  for (const auto& [value, known] : kValues<ChestType>)
    if (EqualsIgnoreCase(known, name)) return value;
  return std::nullopt;
}

}  // namespace

const ChestReward* FindShopChest(const Shop& shop, std::string_view id) {
  const auto number = ReadNumber<int>(id);
  return number ? dynamic_cast<const ChestReward*>(shop.Find(*number)) : nullptr;
}

std::optional<ChestType> FindChestType(std::string_view chestName) {
  std::string name(chestName);
  std::erase_if(name, [](char c) { return c == ' ' || c == '\''; });
  if (const auto type = FindType(name)) return type;

  constexpr std::string_view kIgnoredWord = "Chest";
  for (std::size_t at; (at = name.find(kIgnoredWord)) != std::string::npos;)
    name.erase(at, kIgnoredWord.size());
  return FindType(name);
}

ChestType GetChestType(std::string_view chestNameOrId) {
  if (chestNameOrId.empty()) LogWarning("GetChestType by empty chest id");
  if (const auto type = FindChestType(chestNameOrId)) return *type;
  const ChestReward* chest = FindShopChest(TitleData::instance().shop(), chestNameOrId);
  return chest ? GetChestTypeForSeason(chest->type) : ChestType::Common;
}

ChestType GetChestType(RewardType rewardType) {
  switch (rewardType) {
    case RewardType::RareChest:
      return ChestType::Rare;
    case RewardType::EpicChest:
      return ChestType::Epic;
    case RewardType::LegendChest:
      return ChestType::QueensLegacy;
    case RewardType::LegendaryDarkChest:
      return ChestType::KingsDeath;
    case RewardType::LegendaryDragonChest:
      return ChestType::KingsLegacy;
    case RewardType::LegendaryLightChest:
      return ChestType::KingsBirth;
    default:
      return ChestType::Common;
  }
}

ChestType GetChestTypeForSeason(RewardType rewardType) {
  switch (rewardType) {
    case RewardType::Chest:
    case RewardType::CommonChest:
      return ChestType::SeasonCommon;
    case RewardType::RareChest:
      return ChestType::SeasonRare;
    case RewardType::EpicChest:
      return ChestType::SeasonEpic;
    case RewardType::LegendChest:
      return ChestType::SeasonLegend;
    case RewardType::CommonKingTowerChest:
      return ChestType::SeasonKingTower;
    case RewardType::SpecialChest:
      return ChestType::SeasonSpecial;
    case RewardType::LegendaryDarkChest:
    case RewardType::LegendaryDragonChest:
    case RewardType::LegendaryLightChest:
      return GetChestType(rewardType);
    default:
      return ChestType::Gold;
  }
}

std::string GetChestId(std::string_view chestNameOrId) {
  return ToLower(NameOf(GetChestType(chestNameOrId)));
}

ChestBoxType GetChestBoxType(ChestType type) {
  switch (type) {
    case ChestType::None:
      return ChestBoxType::Unknown;
    case ChestType::Common:
      return ChestBoxType::Common;
    case ChestType::Rare:
      return ChestBoxType::Rare;
    case ChestType::Epic:
      return ChestBoxType::Epic;
    case ChestType::Legend:
      return ChestBoxType::Legend;
    case ChestType::Card:
      return ChestBoxType::Card;
    case ChestType::Gold:
      return ChestBoxType::Gold;
    case ChestType::Diamond:
      return ChestBoxType::Diamond;
    case ChestType::Platinum:
      return ChestBoxType::Platinum;
    case ChestType::KingsDeath:
      return ChestBoxType::LDark;
    case ChestType::KingsLegacy:
      return ChestBoxType::LKings;
    case ChestType::KingsBirth:
      return ChestBoxType::LLight;
    case ChestType::QueensLegacy:
      return ChestBoxType::LQueen;
    case ChestType::Starter:
      return ChestBoxType::Starter;
    case ChestType::Support:
      return ChestBoxType::Support;
    case ChestType::Class1:
    case ChestType::Class2:
      return ChestBoxType::Ld1b;
    case ChestType::Class3:
      return ChestBoxType::Ld1y;
    case ChestType::Class4:
      return ChestBoxType::Ld1r;
    case ChestType::Class5:
      return ChestBoxType::Ld3b;
    case ChestType::Class6:
      return ChestBoxType::Ld3c;
    case ChestType::Class7:
      return ChestBoxType::Ld3p;
    case ChestType::Class8:
      return ChestBoxType::Ld3r;
    case ChestType::Class9:
      return ChestBoxType::Ld3g;
    case ChestType::Class10:
      return ChestBoxType::Ld3k;
    case ChestType::SeasonCommon:
      return ChestBoxType::Ld2c;
    case ChestType::SeasonRare:
      return ChestBoxType::Ld2y;
    case ChestType::SeasonEpic:
      return ChestBoxType::Ld2p;
    case ChestType::SeasonLegend:
      return ChestBoxType::Ld2r;
    case ChestType::SeasonKingTower:
      return ChestBoxType::Ld2k;
    case ChestType::SeasonSpecial:
      return ChestBoxType::Ld2g;
  }
  return ChestBoxType::Unknown;
}

ChestBoxType GetChestBoxType(std::string_view chestName) { return GetChestBoxType(GetChestType(chestName)); }

bool IsChest(RewardType rewardType) {
  switch (rewardType) {
    case RewardType::Chest:
    case RewardType::CommonChest:
    case RewardType::RareChest:
    case RewardType::EpicChest:
    case RewardType::LegendChest:
    case RewardType::CommonKingTowerChest:
    case RewardType::LegendaryDarkChest:
    case RewardType::LegendaryDragonChest:
    case RewardType::LegendaryLightChest:
    case RewardType::SpecialChest:
      return true;
    default:
      return false;
  }
}

bool IsLegendaryChestType(ChestType type) {
  return type >= ChestType::KingsDeath && type <= ChestType::QueensLegacy;
}

bool HasAdditiveTexture(ChestBoxType type) {
  return type >= ChestBoxType::Ld1b && type <= ChestBoxType::Ld3y;
}

}  // namespace Viza::ChestTypeHelper
