#include "popups/modes/dungeon_entries.h"

#include <algorithm>

#include "engine/format.h"
#include "player/player_data.h"
#include "records/dungeons/dungeon_access.h"
#include "records/dungeons/dungeon_chapter_helper.h"
#include "records/dungeons/dungeon_progress.h"
#include "records/player_dungeon.h"
#include "rules/dungeons/dungeon.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "texts/localization_manager.h"
#include "texts/texts.h"
#include "texts/time_texts.h"

namespace Viza {

static std::string TextOf(DungeonLockedReason reason, const Dungeon_Prerequisite& required) {
  const auto number = [](int value) { return "<color=#ff7200>" + Texts::GetCommonInt(value) + "</color>"; };
  switch (reason) {
    case DungeonLockedReason::None:
      return {};
    case DungeonLockedReason::Tier:
      return Format(Texts::toastInsufficientTrophies(), number(TrophyRule::GetBaseTrophy(required.tier)));
    case DungeonLockedReason::CriticalDamage:
      return Format(Texts::toastUnlockAtCriticalDamage(), number(required.cd) + "%");
    case DungeonLockedReason::Prior:
      return std::string(Texts::unlockedByPrior());
    case DungeonLockedReason::Preparing:
      return std::string(Texts::unlockedByPreparing());
    case DungeonLockedReason::Expired:
      return "-";
  }
  return {};
}

static DungeonEntry ChapterEntry(const Dungeon_Chapter& chapter, DungeonFacts facts) {
  const int done = DungeonChapterHelper::GetDungeonProgress(facts.player, facts.content, &chapter);
  const int floors = static_cast<int>(chapter.dungeonIds.size());
  const bool isRewarded = DungeonChapterHelper::IsRewarded(facts.player, &chapter);
  DungeonEntry entry{.id = chapter.id,
                     .title = DungeonChapterHelper::GetChapterName(chapter.id, facts),
                     .done = done,
                     .goal = floors,
                     .isClaimable = done >= floors && !isRewarded,
                     .rewardType = EarnDungeonRewardType::Chapter,
                     .isChapter = true};
  if (!isRewarded) entry.rewards = chapter.rewards;
  return entry;
}

/// Its levels are cleared one after the other, and so are their rewards taken.
static DungeonEntry FloorEntry(const Dungeon_Dungeon& floor, DungeonFacts facts,
                               const DungeonAccess& access) {
  const int last = DungeonHelper::GetMaxDungeonLevel(&floor);
  const int completed = DungeonHelper::GetCompletedDungeonLevel(facts.player, &floor);
  const int claimed = DungeonHelper::GetClaimedDungeonLevel(facts.player, &floor);
  const auto reason =
      DungeonHelper::GetLockedReason(facts.player, &floor, access.tier, access.criticalDamage);
  return {.id = floor.id,
          .title = DungeonHelper::GetDungeonName(&floor),
          .done = completed + 1,
          .goal = last + 1,
          .rewards = DungeonHelper::GetLevelRewards(&floor, claimed + 1),
          .isClaimable = claimed < completed,
          .rewardType = EarnDungeonRewardType::Dungeon,
          .rewardLevel = claimed + 1,
          .level = std::min(completed + 1, last),
          .locked = TextOf(reason, floor.prerequisite)};
}

static std::string TitleOf(const Dungeon_WeeklyDungeon& weekly, DungeonLockedReason reason, DateTime now) {
  if (reason == DungeonLockedReason::Preparing || reason == DungeonLockedReason::Expired)
    return TitleOfDungeon(weekly.id);
  const DateTime end = TimeHelper::ToDateTimeIso8601Format(weekly.endDate);
  return Format("{0}: {1}", Texts::timeEndsInText(), TimeHelper::ToString(end - now));
}

/// Each clear of a weekly dungeon pays.
static DungeonEntry ClearEntry(const Dungeon_WeeklyDungeon& weekly, DungeonFacts facts,
                               DungeonLockedReason reason) {
  const int clears = DungeonHelper::GetWeeklyDungeonProgress(facts.player, weekly.id);
  const int claimed = DungeonHelper::GetWeeklyDungeonClaimed(facts.player, weekly.id);
  DungeonEntry entry{.id = weekly.id,
                     .title = TitleOf(weekly, reason, facts.now),
                     .done = std::min(claimed, weekly.repeat),
                     .goal = weekly.repeat,
                     .isClaimable = claimed < clears,
                     .rewardType = EarnDungeonRewardType::Weekly,
                     .locked = TextOf(reason, weekly.prerequisite)};
  if (claimed < std::max(clears, weekly.repeat)) entry.rewards = weekly.rewards;
  if (reason == DungeonLockedReason::Preparing)
    entry.locked = LocalizationManager::GetLocalizedStartDate(
        PlayerData::instance().Language(), TimeHelper::ToDateTimeIso8601Format(weekly.startDate));
  return entry;
}

/// And so does the last of the week, once more.
static DungeonEntry WeekEntry(const Dungeon_WeeklyDungeon& weekly, DungeonFacts facts) {
  const int clears = DungeonHelper::GetWeeklyDungeonProgress(facts.player, weekly.id);
  const bool isClaimed = DungeonHelper::IsClaimedFinal(facts.player, &weekly);
  DungeonEntry entry{.id = weekly.id,
                     .title = std::string(Texts::weeklyDungeon()),
                     .done = std::min(clears, weekly.repeat),
                     .goal = weekly.repeat,
                     .isClaimable = clears >= weekly.repeat && !isClaimed,
                     .rewardType = EarnDungeonRewardType::WeeklyFinal,
                     .isChapter = true};
  if (!isClaimed) entry.rewards = weekly.finalRewards;
  return entry;
}

/// One that has ended stays while something waits there.
static void AddWeekly(std::vector<DungeonEntry>& entries, const Dungeon_WeeklyDungeon& weekly,
                      DungeonFacts facts, const DungeonAccess& access) {
  const auto reason =
      DungeonHelper::GetLockedReason(facts.player, &weekly, access.tier, access.criticalDamage, facts.now);
  const DungeonEntry week = WeekEntry(weekly, facts), clear = ClearEntry(weekly, facts, reason);
  if (reason == DungeonLockedReason::Expired && !week.isClaimable && !clear.isClaimable) return;
  if (reason != DungeonLockedReason::Preparing) entries.push_back(week);
  entries.push_back(clear);
}

std::string TitleOfDungeon(std::string_view id) {
  if (DungeonHelper::IsWeekly(id)) return std::string(DungeonHelper::GetWeeklyDungeonName(id));
  const Dungeon_Dungeon* floor = DungeonHelper::GetDungeon(TitleData::instance().dungeon(), id);
  return floor ? DungeonHelper::GetDungeonName(floor) : std::string();
}

std::vector<DungeonEntry> ListDungeons(DungeonFacts facts, const DungeonAccess& access) {
  std::vector<DungeonEntry> entries;
  for (const Dungeon_Chapter& chapter : facts.content.chapters) {
    entries.push_back(ChapterEntry(chapter, facts));
    for (const std::string& id : chapter.dungeonIds)
      if (const Dungeon_Dungeon* floor = DungeonHelper::GetDungeon(facts.content, id))
        entries.push_back(FloorEntry(*floor, facts, access));
  }
  if (access.hasWeekly)
    for (const Dungeon_WeeklyDungeon* weekly : DungeonHelper::GetProperWeekly(facts))
      AddWeekly(entries, *weekly, facts, access);
  return entries;
}

std::size_t PlaceToOpen(const std::vector<DungeonEntry>& entries, std::string_view lastPlayed,
                        DungeonFacts facts) {
  const auto placeOf = [&](const auto& isWanted) {
    return static_cast<std::size_t>(std::ranges::find_if(entries, isWanted) - entries.begin());
  };
  const auto isPlayed = [](std::string_view id) {
    return [id](const DungeonEntry& entry) { return entry.id == id; };
  };
  std::size_t place = placeOf(isPlayed(lastPlayed));
  if (place == entries.size()) place = placeOf(&DungeonEntry::isClaimable);
  if (place == entries.size()) place = placeOf(isPlayed(DungeonHelper::GetDungeonIdToPlayNext(facts)));
  return place == entries.size() ? 0 : place;
}

}  // namespace Viza
