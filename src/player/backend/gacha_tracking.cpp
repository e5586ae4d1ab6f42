#include "player/backend/gacha_tracking.h"

#include <array>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "records/functions/shop.h"
#include "rules/towers/viza_type.h"

namespace Viza {

static void Track(const std::string& event, const EventParameters& parameters = {}) {
  AppService::Tracking().Event(event, parameters);
}

static void TrackOpening(const Functions::OpenGacha& opened, const std::string& chest) {
  if (opened.amount < 1) return;
  Track("Gacha_Total_Open", {{"count", opened.amount}});
  if (opened.gachaChestType == GachaChestType::Legendary) {
    if (opened.amount == 10 || opened.amount == 1)
      Track("Gacha_Legend_chest_open_" + std::to_string(opened.amount));
  } else if (!chest.empty()) {
    Track("Gacha_" + chest + "_chest_open_by_" + (opened.isAdWatched ? "ad" : "ticket"));
  }
}

void TrackGacha(const Functions::OpenGacha& opened, const AddedResult& added) {
  const std::string chest = opened.gachaChestType == GachaChestType::Legendary ? "Legend"
                            : opened.gachaChestType == GachaChestType::None
                                ? ""
                                : std::string(NameOf(opened.gachaChestType));
  TrackOpening(opened, chest);
  if (opened.diamond > 0) Track("Total_Diamond_Spent_On_Gacha", {{"diamondCount", opened.diamond}});
  if (added.towers.empty()) return;
  Track("Gacha_Total_Tower_Earned_Count", {{"count", static_cast<int>(added.towers.size())}});
  if (chest.empty()) return;

  constexpr std::array<std::pair<Rarity, std::string_view>, 4> kRarityNames{{{Rarity::Common, "Normal"},
                                                                             {Rarity::Rare, "Rare"},
                                                                             {Rarity::Epic, "Epic"},
                                                                             {Rarity::Legend, "Legend"}}};
  for (const auto& [rarity, name] : kRarityNames)
    if (const int count = added.GetRarityTowerCount(rarity); count > 0)
      Track("Gacha_" + chest + "_Chest_" + std::string(name), {{"count", count}});
  for (const AddedTower& tower : added.towers)
    Track(chest + "_Chest_" + std::string(NameOf(tower.towerType)));
}

}  // namespace Viza
