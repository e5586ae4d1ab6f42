#include <algorithm>
#include <array>

#include "records/quests/seven_days_mission_helper.h"
#include "rules/time_helper.h"
#include "services/functions/checked.h"
#include "services/functions/grants.h"
#include "services/functions/quests/read_records.h"
#include "services/service_tables.h"

namespace Viza {
namespace {

using Mission = PlayerData_SevenDaysMission;

constexpr std::string_view kKey = ".seven_days_mission";
constexpr int kDay = 86'400;
constexpr std::array kUnlocks = {&Mission::day2UnlockTimestamp, &Mission::day3UnlockTimestamp,
                                 &Mission::day4UnlockTimestamp, &Mission::day5UnlockTimestamp,
                                 &Mission::day6UnlockTimestamp, &Mission::day7UnlockTimestamp};

/// A day opens at each midnight, and a week is left after the last.
void Date(Mission& mission, int now) {
  mission.initTimestamp = now;
  int time = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime());
  for (int Mission::*unlock : kUnlocks) {
    mission.*unlock = time;
    time += kDay;
  }
  mission.totalLimitTimestamp = mission.day7UnlockTimestamp + 7 * kDay;
}

Checked<Mission> CheckMission(FunctionCall& call) {
  auto mission = call.account.Read<Mission>(kKey);
  if (mission.initTimestamp == 0) mission = ServiceTables::Instance().sevenDaysMission;
  const bool mustBegin = mission.initTimestamp == 0 || mission.initTimestamp > call.now;
  if (mustBegin) Date(mission, call.now);
  const auto openDays = static_cast<int>(
      std::ranges::count_if(kUnlocks, [&](int Mission::*unlock) { return mission.*unlock <= call.now; }));
  const bool isNew = mustBegin || openDays != mission.daysTabUnlockIndex;
  mission.daysTabUnlockIndex = openDays;
  if (isNew) call.account.Write(kKey, mission);
  return {std::move(mission), isNew};
}

JsonObject CheckSevenDaysMission(FunctionCall& call, const NoParameters&) {
  return CheckMission(call).Reply("sevenDaysMission");
}
SERVER_FUNCTION(checkSevenDaysMission, CheckSevenDaysMission)

Mission ReadRunning(FunctionCall& call) {
  Mission mission = CheckMission(call).record;
  if (mission.totalLimitTimestamp < call.now) throw Refused("the seven days are over");
  return mission;
}

JsonObject PayOut(FunctionCall& call, const Mission& mission, int rewardId) {
  call.account.Write(kKey, mission);
  JsonObject reply = RewardMembers(GrantShopReward(call, rewardId));
  reply.Add("sevenDaysMission", ToJson(mission));
  return reply;
}

struct DoneParameters {
  int missionId = 0;
};
BOOST_DESCRIBE_STRUCT(DoneParameters, (), (missionId))

/// A mission of the days that are open.
SevenDaysMission_MissionInfo& FindOpen(Mission& mission, int id) {
  const auto days =
      std::min(mission.daysTabList.size(), static_cast<std::size_t>(mission.daysTabUnlockIndex) + 1);
  for (std::size_t day = 0; day < days; ++day) {
    const auto found = std::ranges::find(mission.daysTabList[day], id, &SevenDaysMission_MissionInfo::id);
    if (found != mission.daysTabList[day].end()) return *found;
  }
  throw Refused("no such mission is open");
}

JsonObject MissionDone(FunctionCall& call, const DoneParameters& parameters) {
  Mission mission = ReadRunning(call);
  SevenDaysMission_MissionInfo& info = FindOpen(mission, parameters.missionId);
  if (info.isDone) throw Refused("mission already completed");
  if (!SevenDaysMissionHelper::IsMissionGoalSatisfied(ReadMeasuredRecords(call.account), info))
    throw Refused("the goal is not reached");
  info.isDone = true;
  mission.mainReward.currentStepPoint += info.missionPoint;
  return PayOut(call, mission, info.rewardId);
}
SERVER_FUNCTION(sevenDaysMissionDone, MissionDone)

struct ClaimParameters {
  int rewardListItemId = 0;
};
BOOST_DESCRIBE_STRUCT(ClaimParameters, (), (rewardListItemId))

JsonObject ClaimReward(FunctionCall& call, const ClaimParameters& parameters) {
  Mission mission = ReadRunning(call);
  auto& steps = mission.mainReward.rewardList;
  const auto step =
      std::ranges::find(steps, parameters.rewardListItemId, &SevenDaysMission_MainRewardInfo::id);
  if (step == steps.end()) throw Refused("no such reward");
  if (step->isDone) throw Refused("reward already completed");
  if (mission.mainReward.currentStepPoint < step->missionStepPoint) throw Refused("not enough points");
  step->isDone = true;
  return PayOut(call, mission, step->rewardId);
}
SERVER_FUNCTION(sevenDaysMissionClaimReward, ClaimReward)

}  // namespace
}  // namespace Viza
