#include "records/dungeons/dungeon_chapter_helper.h"

#include <algorithm>

#include "records/player_dungeon.h"
#include "rules/dungeons/dungeon.h"
#include "rules/dungeons/dungeon_helper.h"

namespace Viza::DungeonChapterHelper {

const Dungeon_Chapter* GetChapter(const Dungeon& content, std::string_view chapterId) {
  const auto found = std::ranges::find(content.chapters, chapterId, &Dungeon_Chapter::id);
  return found == content.chapters.end() ? nullptr : &*found;
}

int GetDungeonChapterIndex(std::string_view chapterId) {
  return DungeonHelper::GetNumber(chapterId, CHAPTER_PREFIX) - 1;
}

bool IsRewarded(const PlayerData_Dungeon& player, const Dungeon_Chapter* chapter) {
  return chapter && std::ranges::count(player.rewardedChapters, chapter->id) > 0;
}

int GetDungeonProgress(const PlayerData_Dungeon& player, const Dungeon& content,
                       const Dungeon_Chapter* chapter) {
  if (!chapter) return 0;
  int level = 0;
  return static_cast<int>(std::ranges::count_if(chapter->dungeonIds, [&](const std::string& dungeonId) {
    return DungeonHelper::GetDungeon(content, dungeonId) && player.TryCompletedStage(dungeonId, level);
  }));
}

bool IsCompleteChapter(std::string_view chapterId, DungeonFacts facts) {
  const Dungeon_Chapter* chapter = GetChapter(facts.content, chapterId);
  return chapter && GetDungeonProgress(facts.player, facts.content, chapter) >=
                        static_cast<int>(chapter->dungeonIds.size());
}

OrderedMap<int, bool> DungeonChapterRewardsList(DungeonFacts facts) {
  OrderedMap<int, bool> rewards;
  for (const Dungeon_Chapter& chapter : facts.content.chapters)
    rewards[GetDungeonChapterIndex(chapter.id)] =
        IsCompleteChapter(chapter.id, facts) && !IsRewarded(facts.player, &chapter);
  return rewards;
}

}  // namespace Viza::DungeonChapterHelper
