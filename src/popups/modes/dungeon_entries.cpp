#include "popups/modes/dungeon_entries.h"

#include <algorithm>

#include "core/scenes/quorin_popup_flow.h"
#include "engine/format.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "records/dungeons/dungeon_access.h"
#include "records/dungeons/dungeon_chapter_helper.h"
#include "records/dungeons/dungeon_progress.h"
#include "records/player_dungeon.h"
#include "rules/dungeons/dungeon.h"
#include "rules/ranks/trophy_rule.h"
#include "texts/modes.h"
#include "texts/shop.h"
#include "texts/text_formats.h"

namespace Viza {

using enum DungeonRewardButtonType;

DungeonAccess DungeonAccess::OfPlayer() {
  const PlayerData& player = PlayerData::instance();
  const auto isUnsealed = [](SealedContentsTypes type) {
    return SealedContentsManager::instance().IsUnsealed(type).Confirmed();
  };
  return {.tier = TrophyRule::GetTier(player.MaxBattleTrophy()),
          .criticalDamage = player.criticalDamage(),
          .hasWeeklyDungeons = isUnsealed(SealedContentsTypes::QuorinModeWeeklyDungeon),
          .hasClanDungeons = isUnsealed(SealedContentsTypes::Clan)};
}

std::string LockedText(DungeonLockedReason reason, const Dungeon_Prerequisite& required) {
  const auto highlight = [](int value, std::string_view unit) {
    return Format("<color=#ffbb00>{0}{1}</color>", Texts::GetCommonInt(value, true), unit);
  };
  switch (reason) {
    case DungeonLockedReason::None:
      return {};
    case DungeonLockedReason::Tier:
      return Format(Texts::toastInsufficientTrophies(),
                    highlight(TrophyRule::GetBaseTrophy(required.tier), ""));
    case DungeonLockedReason::CriticalDamage:
      return Format(Texts::toastUnlockAtCriticalDamage(), highlight(required.cd, "%"));
    case DungeonLockedReason::Prior:
      return Texts::RemoveLineFeed(Texts::unlockedByPrior());
    case DungeonLockedReason::Preparing:
      return std::string(Texts::unlockedByPreparing());
    case DungeonLockedReason::Expired:
      return "-";
  }
  return {};
}

// ---- Chapters and their floors

/// Returns the entry for a floor. Its levels are cleared one after the other, and their rewards are claimed
/// in the same order.
static DungeonEntry MakeFloorEntry(const Dungeon_Dungeon& floor, DungeonFacts facts,
                                   const DungeonAccess& access) {
  const int last = DungeonHelper::GetMaxDungeonLevel(&floor);
  const int completed = DungeonHelper::GetCompletedDungeonLevel(facts.player, &floor);
  const int claimed = DungeonHelper::GetClaimedDungeonLevel(facts.player, &floor);
  const int next = std::min(claimed + 1, last);
  const auto rewards = DungeonHelper::GetLevelRewards(&floor, next);
  const auto reason =
      DungeonHelper::GetLockedReason(facts.player, &floor, access.tier, access.criticalDamage);
  return {.id = floor.id,
          .title = DungeonHelper::GetDungeonName(&floor),
          .done = completed + 1,
          .goal = last + 1,
          .rewards = {rewards.begin(), rewards.end()},
          .rewardState = claimed < completed ? Claimable
                         : claimed >= last   ? Claimed
                                             : Normal,
          .rewardType = EarnDungeonRewardType::Dungeon,
          .rewardLevel = next,
          .level = std::min(completed + 1, last),
          .reason = reason,
          .lockedText = LockedText(reason, floor.prerequisite)};
}

static DungeonGroup MakeChapterGroup(const Dungeon_Chapter& chapter, DungeonFacts facts,
                                     const DungeonAccess& access) {
  DungeonGroup group{.id = chapter.id, .title = DungeonChapterHelper::GetChapterName(chapter.id, facts)};
  for (const std::string& id : chapter.dungeonIds)
    if (const Dungeon_Dungeon* floor = DungeonHelper::GetDungeon(facts.content, id))
      group.dungeons.push_back(MakeFloorEntry(*floor, facts, access));
  const int done = DungeonChapterHelper::GetDungeonProgress(facts.player, facts.content, &chapter);
  const int floors = static_cast<int>(chapter.dungeonIds.size());
  const bool isRewarded = DungeonChapterHelper::IsRewarded(facts.player, &chapter);
  group.prize = {.id = chapter.id,
                 .title = group.title,
                 .done = done,
                 .goal = floors,
                 .rewards = chapter.rewards,
                 .rewardState = done < floors ? Normal
                                : isRewarded  ? Claimed
                                              : Claimable,
                 .rewardType = EarnDungeonRewardType::Chapter};
  return group;
}

bool DungeonGroup::IsFinished() const {
  const auto isClaimed = [](const DungeonEntry& entry) { return entry.rewardState == Claimed; };
  return std::ranges::all_of(dungeons, isClaimed) && (!prize || isClaimed(*prize));
}

// ---- Weekly and clan dungeons, and the complete list

static DungeonEntry MakeTimeLimitedEntry(const Dungeon_WeeklyDungeon& dungeon, DungeonFacts facts,
                                         const DungeonAccess& access) {
  const bool isClan = DungeonHelper::IsClan(dungeon.id);
  const int clears = DungeonHelper::CountClearsWithReward(facts.player, dungeon);
  const int claimed = DungeonHelper::GetWeeklyDungeonClaimed(facts.player, dungeon.id);
  const auto reason =
      DungeonHelper::GetLockedReason(facts.player, &dungeon, access.tier, access.criticalDamage, facts.now);
  const std::string trophies =
      Texts::GetCommonInt(TrophyRule::GetBaseTrophy(dungeon.prerequisite.tier), true);
  return {.id = dungeon.id,
          .title = TitleOfDungeon(dungeon.id),
          .done = clears,
          .goal = dungeon.repeat,
          .rewards = dungeon.rewards,
          .rewardState = claimed < clears           ? Claimable
                         : claimed < dungeon.repeat ? Normal
                                                    : Claimed,
          .rewardType = isClan ? EarnDungeonRewardType::Clan : EarnDungeonRewardType::Weekly,
          .reason = reason,
          .lockedText = isClan && reason == DungeonLockedReason::Tier
                            ? Texts::RemoveLineFeed(Format(Texts::shopDailyDealUnlockAtTrophy(), trophies))
                            : LockedText(reason, dungeon.prerequisite),
          .start = TimeHelper::ToDateTimeIso8601Format(dungeon.startDate),
          .end = TimeHelper::ToDateTimeIso8601Format(dungeon.endDate)};
}

/// Returns the entry for the additional prize, which the player gets for clearing the dungeon `repeat` times.
static DungeonEntry MakeFinalPrizeEntry(const Dungeon_WeeklyDungeon& weekly, DungeonFacts facts) {
  const int clears = DungeonHelper::CountClearsWithReward(facts.player, weekly);
  return {.id = weekly.id,
          .title = TitleOfDungeon(weekly.id),
          .done = clears,
          .goal = weekly.repeat,
          .rewards = weekly.finalRewards,
          .rewardState = clears < weekly.repeat                                 ? Normal
                         : DungeonHelper::IsClaimedFinal(facts.player, &weekly) ? Claimed
                                                                                : Claimable,
          .rewardType = EarnDungeonRewardType::WeeklyFinal};
}

static void AddClanDungeons(std::vector<DungeonGroup>& groups, DungeonFacts facts,
                            const DungeonAccess& access) {
  for (const Dungeon_ClanDungeon& clan : facts.content.clanDungeons)
    if (DungeonHelper::IsOpenOrClaimable(clan, facts))
      groups.push_back({.id = clan.id,
                        .title = std::string(Texts::clanDungeon()),
                        .dungeons = {MakeTimeLimitedEntry(clan, facts, access)},
                        .prize = MakeFinalPrizeEntry(clan, facts)});
}

std::vector<DungeonGroup> ListDungeons(DungeonFacts facts, const DungeonAccess& access) {
  std::vector<DungeonGroup> groups;
  for (const Dungeon_Chapter& chapter : facts.content.chapters)
    groups.push_back(MakeChapterGroup(chapter, facts, access));
  if (access.hasWeeklyDungeons)
    for (const Dungeon_WeeklyDungeon* weekly : DungeonHelper::GetProperWeekly(facts)) {
      const bool hasBegun = !DungeonHelper::IsPreparingWeeklyDungeon(weekly, facts.now);
      // The last ended dungeon is always among them, but players only need it while it has a reward.
      if (hasBegun && !DungeonHelper::IsOpenOrClaimable(*weekly, facts)) continue;
      DungeonGroup group{.id = weekly->id,
                         .title = std::string(Texts::weeklyDungeon()),
                         .dungeons = {MakeTimeLimitedEntry(*weekly, facts, access)},
                         .prize = {}};
      if (hasBegun) group.prize = MakeFinalPrizeEntry(*weekly, facts);
      groups.push_back(std::move(group));
    }
  if (access.hasClanDungeons) AddClanDungeons(groups, facts, access);
  return groups;
}

DateTime NextDungeonChange(DungeonFacts facts) {
  DateTime next = DateTime::max();
  const auto updateNext = [&](const Dungeon_WeeklyDungeon& dungeon) {
    const DateTime end = TimeHelper::ToDateTimeIso8601Format(dungeon.endDate);
    for (const DateTime time : {TimeHelper::ToDateTimeIso8601Format(dungeon.startDate), end,
                                end + std::chrono::seconds(DungeonHelper::kClaimPeriodSeconds)})
      if (time > facts.now) next = std::min(next, time);
  };
  std::ranges::for_each(facts.content.weeklyDungeons, updateNext);
  std::ranges::for_each(facts.content.clanDungeons, updateNext);
  return next;
}

// ---- Initial position of the list

std::string FindDungeonScrollTarget(const QuorinPopupFlow& flow, DungeonFacts facts) {
  using enum QuorinPopupMovement;
  if (flow.Movement == DungeonMatchCancel || flow.Movement == DungeonPlayed) return flow.LastPlayedDungeonId;
  for (const auto& [id, isClaimable] : DungeonHelper::GetRewardableEnumerate(facts))
    if (isClaimable) return id;
  return flow.Movement == None ? DungeonHelper::GetDungeonIdToPlayNext(facts) : std::string();
}

}  // namespace Viza
