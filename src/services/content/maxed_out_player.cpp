#include "services/content/maxed_out_player.h"

#include "records/dungeons/dungeon_progress.h"
#include "rules/constants/battle.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

static constexpr int kHugeCount = 1'000'000'000;

/// Raises a tower or king to its highest class level. Returns the number of upgrades.
template <class IsMaxClassLevel>
static int MaximizeClassLevel(int& classLevel, Rarity rarity, const IsMaxClassLevel& isMaxClassLevel) {
  for (classLevel = 1; !isMaxClassLevel(rarity, classLevel);) ++classLevel;
  return classLevel - 1;
}

PlayerDataRecords MakeMaxedOutPlayer() {
  PlayerDataRecords player;
  player.player.battle_trophy = player.player.max_coop_wave = kHugeCount;
  PlayerGameProgress& progress = player.gameProgress;
  for (const auto& [counter, name] : kValues<ProgressType>) progress.Set(counter, kHugeCount);
  progress.Set(ProgressType::KillBossSpecificCount, 0);  // each boss has its own counter
  for (const auto& [boss, name] : kValues<BossType>)
    if (boss != BossType::None) progress.Set(boss, kHugeCount);

  int upgrades = 0, kingUpgrades = 0;
  ConstantsGeneral general = TitleData::instance().constants().general;
  general.nts.clear();  // so that new towers are included
  for (const auto& [rarity, name] : kValues<Rarity>)
    for (const VizaType type : RarityRule::GetAllRarityCards(general, rarity)) {
      InventoryViza& tower = player.normalTowers.emplace_back();
      tower.VizaType = type;
      upgrades += MaximizeClassLevel(tower.ClassLevel, rarity, RarityRule::IsMaxClassLevel);
    }
  for (const auto& [king, name] : kValues<KingTowerType>) {
    int level = 0;
    if (king != KingTowerType::None)
      kingUpgrades +=
          MaximizeClassLevel(level, KingTowerRule::GetRarity(king), KingTowerRule::IsMaxClassLevel);
  }
  progress.Set(ProgressType::UpgradeAnyNormalTower, upgrades);
  progress.Set(ProgressType::UpgradeAnyKingTower, kingUpgrades);

  for (const Dungeon_Dungeon& floor : TitleData::instance().dungeon().dungeons)
    DungeonHelper::CompleteDungeon(player.dungeon, floor.id, Constants::MaxDungeonStageLevelCount - 1);
  return player;
}

}  // namespace Viza
