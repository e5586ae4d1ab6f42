#pragma once
#include <string>
#include <string_view>

#include "engine/ordered_map.h"
#include "records/dungeons/dungeon_facts.h"

namespace Viza {

struct Dungeon_Chapter;

/// The chapters into which the floors are grouped; a completed one has a reward of its own.
namespace DungeonChapterHelper {

inline constexpr std::string_view CHAPTER_PREFIX = "CHAP";

/// Null when there is none of that id.
const Dungeon_Chapter* GetChapter(const Dungeon& content, std::string_view chapterId);
int GetDungeonChapterIndex(std::string_view chapterId);

/// Whether the chapter's reward is taken.
bool IsRewarded(const PlayerData_Dungeon& player, const Dungeon_Chapter* chapter);
/// How many of its dungeons are completed.
int GetDungeonProgress(const PlayerData_Dungeon& player, const Dungeon& content,
                       const Dungeon_Chapter* chapter);
bool IsCompleteChapter(std::string_view chapterId, DungeonFacts facts);

/// Whether a reward waits, by the index of each chapter.
OrderedMap<int, bool> DungeonChapterRewardsList(DungeonFacts facts);

std::string GetChapterName(std::string_view chapterId, DungeonFacts facts);

}  // namespace DungeonChapterHelper
}  // namespace Viza
