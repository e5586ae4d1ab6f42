#include "engine/format.h"
#include "records/dungeons/dungeon_access.h"
#include "records/dungeons/dungeon_chapter_helper.h"
#include "rules/dungeons/dungeon.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/global_common.h"
#include "texts/localization_manager.h"
#include "texts/modes.h"

namespace Viza {

std::string DungeonHelper::GetDungeonName(int floorNum, int levelNum) {
  return Format(Texts::dungeonStageFormat(), LocalizationManager::GetOridinal(floorNum)) + " " +
         Format(Texts::dungeonLevelFormat(), levelNum);
}

std::string DungeonHelper::GetDungeonName(const Dungeon_Dungeon* dungeon) {
  return Format(Texts::dungeonStageFormat(),
                dungeon ? LocalizationManager::GetOridinal(dungeon->order) : std::string());
}

std::string DungeonHelper::GetDungeonName(std::string_view dungeonId, int dungeonLevel, DungeonFacts facts) {
  const Dungeon_Dungeon* dungeon = GetDungeon(facts.content, dungeonId);
  if (GlobalCommon::dungeonLevelEnv || !dungeon) return std::string(dungeonId);
  std::string name = GetDungeonName(dungeon);
  if (dungeonLevel > 0) name += " " + Format(Texts::dungeonLevelShortFormat(), dungeonLevel + 1);
  return name;
}

std::string_view DungeonHelper::GetWeeklyDungeonName(std::string_view) { return Texts::weeklyDungeon(); }
std::string_view DungeonHelper::GetClanDungeonName(std::string_view) { return Texts::clanDungeon(); }

std::string DungeonChapterHelper::GetChapterName(std::string_view chapterId, DungeonFacts facts) {
  const Dungeon_Chapter* chapter = GetChapter(facts.content, chapterId);
  if (GlobalCommon::dungeonLevelEnv || !chapter) return std::string(chapterId);
  return Format(Texts::dungeonChapterFormat(), chapter->order);
}

}  // namespace Viza
