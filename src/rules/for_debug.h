#pragma once
#include <string>
#include <vector>

#include "engine/ordered_map.h"
#include "engine/world.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// Settings for test battles.
struct ForDebug {
  struct DeckTowerInfo {
    VizaType vizaType{};
    int classLevel = 0;
    int limitedId = 0;
  };

  static PerWorld<bool> devShortWaveMode;
  static PerWorld<bool> devSingleMode;
  static PerWorld<bool> devLongLiveMode;
  static int StartHP();                     // hit points of each side
  static PerWorld<VizaType> DevSummonOnly;  // None means no restriction, here and for DevBossOnly
  static PerWorld<BossType> DevBossOnly;
  static PerWorld<int> devCritical;
  static PerWorld<bool> towerTestStartFromReady;

  static PerWorld<bool> towerTest;
  static PerWorld<KingTowerType> selectedKingTower;
  static PerWorld<std::vector<DeckTowerInfo>> towerInfos;

  /// Returns the towers and the king for an offline battle, as properties of the room's member: those from
  /// `SetTestInfo` if `towerTest` is set, otherwise a default deck.
  static OrderedMap<std::string, int> GetOfflineDeckProperties();
  static void SetTestInfo(KingTowerType kingTower, std::vector<DeckTowerInfo> infos);
};
BOOST_DESCRIBE_STRUCT(ForDebug::DeckTowerInfo, (), (vizaType, classLevel, limitedId))

}  // namespace Viza
