/*
 * Bundles the title data's dungeons, the player's dungeon data and the current UTC time.
 */
#include "rules/dungeons/dungeon_facts.h"

#include "playerdata/player_data.h"
#include "rules/title_data.h"

namespace Viza {

DungeonFacts DungeonFacts::Current() {
  return {TitleData::instance().dungeon(), PlayerData::instance().dungeon, TimeHelper::UtcNow()};
}

}  // namespace Viza
