#include "player/player_progress.h"

#include "core/device/prefs.h"
#include "engine/format.h"
#include "engine/log.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "records/dungeons/dungeon_access.h"
#include "records/tickets_won_today.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/enum_texts.h"
#include "texts/quests.h"

namespace Viza {

DungeonFacts CurrentDungeonFacts() {
  return {TitleData::instance().dungeon(), PlayerData::instance().dungeon, TimeHelper::UtcNow()};
}

std::string TitleOfDungeon(std::string_view id, int level) {
  if (DungeonHelper::IsWeekly(id)) return std::string(DungeonHelper::GetWeeklyDungeonName(id));
  if (DungeonHelper::IsClan(id)) return std::string(DungeonHelper::GetClanDungeonName(id));
  const DungeonFacts facts = CurrentDungeonFacts();
  return DungeonHelper::GetDungeon(facts.content, id) ? DungeonHelper::GetDungeonName(id, level, facts)
                                                      : std::string();
}

QuestFacts CurrentQuestFacts() {
  const PlayerData& player = PlayerData::instance();
  return {.gameProgress = player.gameProgress,
          .dungeon = player.dungeon,
          .towers = player.NormalTowers(),
          .battleTrophy = player.BattleTrophy(),
          .maxCoopWave = player.MaxCoopWave(),
          .equippedTowerCount = PlayerCache::instance().GetClientQuestCacheValue(QuestType::EquipNormalTower),
          .battleBoostsTried = Prefs::TryBattleBoost};
}

bool IsSeasonOngoing() {
  const bool isOngoing = TitleData::instance().season().ongoing();
  if (!isPlayerDataReady || !isOngoing)
    Log(Format("EarningSeasonCrown {0} {1}", *isPlayerDataReady, isOngoing));
  return isPlayerDataReady && isOngoing;
}

// ---- The main quests

std::int64_t QuestHelper::GetMainQuestProgress(const QuestBase& quest) {
  return GetQuestProgress(PlayerData::instance().questSaga, quest, CurrentQuestFacts());
}

bool QuestHelper::IsMainQuestGoalSatisfied(const MainQuest& quest) {
  return GetMainQuestProgress(quest) >= quest.targetValue;
}

const MainQuest* QuestHelper::GetCurrentMainQuest() {
  const auto next = PlayerData::instance().questSaga.GetNextMainQuest();
  return next.empty() ? nullptr : next.front();
}

bool QuestHelper::IsCurrentMainQuestAtStartingPoint() {
  const MainQuest* quest = GetCurrentMainQuest();
  if (!quest || !IsDefinedProgressType(quest->type)) return false;
  const PlayerData& player = PlayerData::instance();
  return player.gameProgress.GetProgressValue(QuestTypeToProgressType(quest->type), quest->targetId) ==
         player.questSaga.GetMainQuestStartValue(quest->id);
}

// ---- The calendar of daily rewards, and the daily limit of tickets

std::string_view AttendanceHelper::GetAttendanceTitle() {
  const PlayerAttendance& player = PlayerData::instance().attendance;
  const auto& calendars = TitleData::instance().attendanceBundle().AttendanceMap();
  const Attendance* calendar = calendars.Find(player.attendanceId);
  if (!calendar) return Texts::attendanceEvent();
  // Once the last reward of a calendar has been claimed, the record already names the next calendar. The
  // previous one stays on display until the end of the day.
  if (player.dayIndex == 0 && IsPlayerAttendancedToday(player, TimeHelper::NowTimestamp()))
    if (const Attendance* previous = calendars.Find(player.prevAttendanceId)) calendar = previous;
  return Texts::attendanceTypes.Contains(calendar->type) ? Texts::attendanceTypes[calendar->type]
                                                         : Texts::attendanceEvent();
}

bool GameModeHelper::IsFullRewardQuorinChestTicket() {
  // Uses the account's count of the tickets won today, without the local changes in PlayerCache.
  return IsFullRewardQuorinChestTicket(
      TicketsWonToday(PlayerData::instance().ticket, TimeHelper::NowTimestamp()),
      TitleData::instance().constants().general);
}

}  // namespace Viza
