#include "services/functions/quests/read_records.h"

#include <limits>

#include "records/player_keys.h"

namespace Viza {

PlayerDataRecords ReadGoalRecords(const Account& account) {
  PlayerDataRecords records;
  const auto read = [&](std::string_view key, auto& record) {
    record = account.Read<std::remove_reference_t<decltype(record)>>(key);
  };
  read(PlayerDataKey::player, records.player);
  read(PlayerDataKey::gameProgress, records.gameProgress);
  read(PlayerDataKey::questSaga, records.questSaga);
  read(PlayerDataKey::achievement, records.achievement);
  read(PlayerDataKey::dices, records.normalTowers);
  read(PlayerDataKey::dungeon, records.dungeon);
  return records;
}

QuestFacts GetQuestFacts(const PlayerDataRecords& player) {
  return {.gameProgress = player.gameProgress,
          .dungeon = player.dungeon,
          .towers = player.normalTowers,
          .battleTrophy = player.player.battle_trophy,
          .maxCoopWave = player.player.max_coop_wave,
          .equippedTowerCount = std::numeric_limits<int>::max(),
          .battleBoostsTried = 1};
}

}  // namespace Viza
