#include "services/leaderboards/dungeon_weeks.h"

#include "rules/dungeons/dungeon.h"

namespace Viza {

const std::string& WeekOf(Database& database, const Dungeon_WeeklyDungeon& dungeon) {
  const auto rename = [&](const std::string& table) {
    const std::int64_t changes = database.Changes();
    database.Run("UPDATE OR IGNORE " + table + " SET week=? WHERE week=?", dungeon.id, FirstDay(dungeon));
    return database.Changes() != changes;
  };
  if (!DungeonHelper::IsClan(dungeon.id)) {
    rename("weekly_dungeons");
  } else if (rename("clan_weeks")) {
    rename("clan_week_fighters");
  }
  return dungeon.id;
}

}  // namespace Viza
