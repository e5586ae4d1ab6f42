#pragma once
#include <string>
#include <string_view>

#include "engine/ordered_map.h"
#include "records/dungeons/dungeon_facts.h"

namespace Viza {

struct Dungeon_Chapter;

/// Chapters are groups of dungeons. Completing a chapter gives an additional reward.
namespace DungeonChapterHelper {

inline constexpr std::string_view CHAPTER_PREFIX = "CHAP";

/// Returns the chapter, or null for an unknown id.
const Dungeon_Chapter* GetChapter(const Dungeon& content, std::string_view chapterId);
int GetDungeonChapterIndex(std::string_view chapterId);

/// Whether the player has claimed the chapter's reward.
bool IsRewarded(const PlayerData_Dungeon& player, const Dungeon_Chapter* chapter);
/// Returns how many of the chapter's dungeons the player has completed on at least one level.
int GetDungeonProgress(const PlayerData_Dungeon& player, const Dungeon& content,
                       const Dungeon_Chapter* chapter);
bool IsCompleteChapter(std::string_view chapterId, DungeonFacts facts);

/// Returns whether each chapter's reward can be claimed, by the index of the chapter.
OrderedMap<int, bool> DungeonChapterRewardsList(DungeonFacts facts);

std::string GetChapterName(std::string_view chapterId, DungeonFacts facts);

}  // namespace DungeonChapterHelper
}  // namespace Viza
