#include <algorithm>
#include <array>

#include "records/functions/quests.h"
#include "records/quests/seven_days_mission_helper.h"
#include "rules/time_helper.h"
#include "services/functions/grants.h"
#include "services/functions/mail/mails.h"
#include "services/functions/quests/read_records.h"
#include "services/functions/refreshed_record.h"
#include "services/functions/unlocked_contents.h"
#include "services/service_tables.h"

namespace Viza::Functions {
namespace {

using Mission = PlayerData_SevenDaysMission;

constexpr std::string_view kMissionKey = ".seven_days_mission", kMissionsMailedUntilKey = ".seven_days_paid";
constexpr std::array kUnlockTimes = {&Mission::day2UnlockTimestamp, &Mission::day3UnlockTimestamp,
                                     &Mission::day4UnlockTimestamp, &Mission::day5UnlockTimestamp,
                                     &Mission::day6UnlockTimestamp, &Mission::day7UnlockTimestamp};

/// Sets the times of missions that begin now. Another day opens at each midnight. The missions end a week
/// after the last day has opened.
void SetMissionTimes(Mission& mission, int now) {
  mission.initTimestamp = now;
  int time = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime());
  for (int Mission::* unlock : kUnlockTimes) {
    mission.*unlock = time;
    time += kSecondsPerDay;
  }
  mission.totalLimitTimestamp = mission.day7UnlockTimestamp + 7 * kSecondsPerDay;
}

bool IsGoalReached(const PlayerDataRecords& player, const SevenDaysMission_MissionInfo& mission) {
  return SevenDaysMissionHelper::IsMissionGoalSatisfied(GetQuestFacts(player), mission);
}

/// When the missions have ended, sends by mail the rewards that the player has reached but not claimed.
void MailRewardsIfEnded(FunctionCall& call, Mission& mission) {
  const int endedAt = mission.totalLimitTimestamp;
  if (endedAt > call.now || call.account.Read<int>(kMissionsMailedUntilKey) == endedAt) return;
  std::vector<int> unclaimedRewardIds;
  const auto take = [&](auto& reward, bool isReached) {
    if (reward.isDone || !isReached) return false;
    unclaimedRewardIds.push_back(reward.rewardId);
    return reward.isDone = true;
  };
  const PlayerDataRecords player = ReadGoalRecords(call.account);
  int& points = mission.mainReward.currentStepPoint;
  for (std::vector<SevenDaysMission_MissionInfo>& day : mission.daysTabList)
    for (SevenDaysMission_MissionInfo& info : day)
      if (take(info, IsGoalReached(player, info))) points += info.missionPoint;
  for (SevenDaysMission_MainRewardInfo& step : mission.mainReward.rewardList)
    take(step, points >= step.missionStepPoint);
  call.account.Write(kMissionsMailedUntilKey, endedAt);
  call.account.Write(kMissionKey, mission);
  SendShopRewards(call, MailName::sevenDays, unclaimedRewardIds);
}

/// Returns the player's missions. They begin when the player has unlocked them; before that there is no
/// record. If they end without a single point, they begin again, because the player was probably away. When
/// they have ended, also mails the unclaimed rewards.
RefreshedRecord<std::optional<Mission>> RefreshMissionAndMailRewards(FunctionCall& call) {
  auto mission = call.account.Read<Mission>(kMissionKey);
  const bool hasPoints = mission.mainReward.currentStepPoint > 0;
  if (!hasPoints && !HasUnlocked(call.account, SealedContentsTypes::SevenDaysMission)) {
    call.account.Remove(kMissionKey);
    return {};
  }
  if (!hasPoints && mission.totalLimitTimestamp <= call.now)
    mission = ServiceTables::Instance().sevenDaysMission;
  const bool mustBegin = mission.initTimestamp == 0 || mission.initTimestamp > call.now;
  if (mustBegin) SetMissionTimes(mission, call.now);
  const auto lastOpenDayIndex = static_cast<int>(std::ranges::count_if(
      kUnlockTimes, [&](int Mission::* unlock) { return mission.*unlock <= call.now; }));
  const bool isNew = mustBegin || lastOpenDayIndex != mission.daysTabUnlockIndex;
  mission.daysTabUnlockIndex = lastOpenDayIndex;
  if (isNew) call.account.Write(kMissionKey, mission);
  MailRewardsIfEnded(call, mission);
  return {std::move(mission), isNew};
}

SevenDaysReply Handle(FunctionCall& call, const CheckSevenDaysMission&) {
  const auto [mission, isNew] = RefreshMissionAndMailRewards(call);
  return {mission, isNew};
}
REGISTER_SERVER_FUNCTION(CheckSevenDaysMission)

Mission RequireRunningMission(FunctionCall& call) {
  const std::optional<Mission> mission = RefreshMissionAndMailRewards(call).record;
  if (!mission) throw Refused("the missions have not started yet");
  if (mission->totalLimitTimestamp < call.now) throw Refused("the missions have ended");
  return *mission;
}

SevenDaysMissionReply SaveAndGrantReward(FunctionCall& call, const Mission& mission, int rewardId) {
  call.account.Write(kMissionKey, mission);
  return {{GrantShopReward(call, rewardId)}, mission};
}

/// Returns the mission with this id. Throws Refused if there is none, or if its day isn't open yet.
SevenDaysMission_MissionInfo& RequireMission(Mission& mission, int id) {
  const auto days =
      std::min(mission.daysTabList.size(), static_cast<std::size_t>(mission.daysTabUnlockIndex) + 1);
  for (std::size_t day = 0; day < days; ++day) {
    const auto found = std::ranges::find(mission.daysTabList[day], id, &SevenDaysMission_MissionInfo::id);
    if (found != mission.daysTabList[day].end()) return *found;
  }
  throw Refused("the mission doesn't exist or is not unlocked yet");
}

SevenDaysMissionReply Handle(FunctionCall& call, const SevenDaysMissionDone& request) {
  Mission mission = RequireRunningMission(call);
  SevenDaysMission_MissionInfo& info = RequireMission(mission, request.missionId);
  if (info.isDone) throw Refused("mission already completed");
  if (!IsGoalReached(ReadGoalRecords(call.account), info)) throw Refused("the goal is not reached");
  info.isDone = true;
  mission.mainReward.currentStepPoint += info.missionPoint;
  return SaveAndGrantReward(call, mission, info.rewardId);
}
REGISTER_SERVER_FUNCTION(SevenDaysMissionDone)

SevenDaysMissionReply Handle(FunctionCall& call, const SevenDaysMissionClaimReward& request) {
  Mission mission = RequireRunningMission(call);
  auto& steps = mission.mainReward.rewardList;
  const auto step = std::ranges::find(steps, request.rewardListItemId, &SevenDaysMission_MainRewardInfo::id);
  if (step == steps.end()) throw Refused("no such reward");
  if (step->isDone) throw Refused("reward already completed");
  if (mission.mainReward.currentStepPoint < step->missionStepPoint) throw Refused("not enough points");
  step->isDone = true;
  return SaveAndGrantReward(call, mission, step->rewardId);
}
REGISTER_SERVER_FUNCTION(SevenDaysMissionClaimReward)

}  // namespace
}  // namespace Viza::Functions
