/*
 * Holds the settings for test battles and turns a deck into the properties of an offline battle.
 * SetTestInfo() stores a king and towers, but doesn't set `towerTest`. Until that is set,
 * GetOfflineDeckProperties() ignores them and uses the default deck.
 */
#include "rules/for_debug.h"

#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {

PerWorld<bool> ForDebug::devShortWaveMode = false;
PerWorld<bool> ForDebug::devSingleMode = false;
PerWorld<bool> ForDebug::devLongLiveMode = false;
PerWorld<VizaType> ForDebug::DevSummonOnly = VizaType::None;
PerWorld<BossType> ForDebug::DevBossOnly = BossType::None;
PerWorld<int> ForDebug::devCritical = 120;
PerWorld<bool> ForDebug::towerTestStartFromReady = false;
PerWorld<bool> ForDebug::towerTest = false;
PerWorld<KingTowerType> ForDebug::selectedKingTower = KingTowerType::None;
PerWorld<std::vector<ForDebug::DeckTowerInfo>> ForDebug::towerInfos;

int ForDebug::StartHP() { return devLongLiveMode ? 1'000 : Constants::initialPlayerHP; }

OrderedMap<std::string, int> ForDebug::GetOfflineDeckProperties() {
  static const std::vector<DeckTowerInfo> kDefaultDeck{{VizaType::Fire, 1, 0},
                                                       {VizaType::Frozen, 1, 0},
                                                       {VizaType::Arrow, 10, 0},
                                                       {VizaType::Web, 1, 0},
                                                       {VizaType::Infect, 1, 0}};
  OrderedMap<std::string, int> properties;
  int slot = 0;
  // Slots are numbered from 0 in list order, so the default deck's Arrow tower has
  // "hand2_ClassLevel" = 10. An empty test list leaves only the king's properties.
  for (const DeckTowerInfo& tower : towerTest ? *towerInfos : kDefaultDeck) {
    const std::string hand = "hand" + std::to_string(slot++);
    properties[hand + "_VizaType"] = static_cast<int>(tower.vizaType);
    properties[hand + "_ClassLevel"] = tower.classLevel;
    // The same for each tower, because DeckTowerInfo has no field for it.
    properties[hand + "_PowerUp"] = 1;
    properties[hand + "_LimitedId"] = tower.limitedId;
  }
  // In a tower test, the king stays None until one is selected, and is then passed on as that
  // value.
  const KingTowerType king = towerTest ? *selectedKingTower : KingTowerType::Frozen;
  properties["king0_KingType"] = static_cast<int>(king);
  properties["king0_ClassLevel"] = 1;
  return properties;
}

void ForDebug::SetTestInfo(KingTowerType kingTower, std::vector<DeckTowerInfo> infos) {
  selectedKingTower = kingTower;
  towerInfos = std::move(infos);
}

}  // namespace Viza
