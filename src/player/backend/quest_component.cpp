#include "player/backend/quest_component.h"

#include "engine/json.h"
#include "player/backend/play_fab_communicator.h"
#include "player/backend/reward_replies.h"
#include "player/player_data.h"

namespace Viza {

void QuestComponent::RequestMainQuestDone(int questId, OnReward onComplete, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("questId", std::int64_t{questId});
  PlayFabCommunicator::ExecuteCloudScript(
      {"completeQuest", "completeQuest", "added failed(2): "}, std::move(parameters),
      [onComplete = std::move(onComplete)](const JsonObject& reply) {
        const AddedResult added = PlayFabCommunicator::GetAddedResult(reply);
        AnnounceReward({added});
        Run(onComplete, added);
        PlayerData::instance().InvokeGameProgressChanged(ProgressType::All);
        ShowInLobby(added);
      },
      std::move(onError));
}

void QuestComponent::RequestAchievementDone(AchievementType achievementType, int currentStep,
                                            OnReward onComplete, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("achievementType", std::string(NameOf(achievementType)));
  parameters.Add("step", std::int64_t{currentStep});
  PlayFabCommunicator::ExecuteCloudScript(
      {"completeAchievement", "completeAchievement", "added failed(2): "}, std::move(parameters),
      [onComplete = std::move(onComplete)](const JsonObject& reply) {
        const AddedResult added = PlayFabCommunicator::GetAddedResult(reply);
        AnnounceReward({added});
        Run(onComplete, added);
        ShowInLobby(added);
      },
      std::move(onError));
}

void QuestComponent::RequestDailyAttendance(int attendanceId, int dayIdx, OnReward onComplete,
                                            ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("attendanceId", std::int64_t{attendanceId});
  parameters.Add("dayIdx", std::int64_t{dayIdx});
  PlayFabCommunicator::ExecuteCloudScript(
      {"requestAttendance", "requestAttendance", "added failed(2): "}, std::move(parameters),
      [onComplete = std::move(onComplete)](const JsonObject& reply) {
        const AddedResult added = PlayFabCommunicator::GetAddedResult(reply);
        PlayerData& player = PlayerData::instance();
        player.attendance = {.attendanceId = reply.Get<int>("newAttendanceId"),
                             .prevAttendanceId = reply.Get<int>("newPrevAttendanceId"),
                             .dayIndex = reply.Get<int>("newIndex"),
                             .nextRefreshTimestamp = reply.Get<int>("newTimestamp")};
        PlayerData::instance().InvokePlayerDataChanged();
        player.AttendanceChanged.Raise();
        player.InvokeAsAddedResult({added});
        Run(onComplete, added);
        ShowInLobby(added);
      },
      std::move(onError));
}

void QuestComponent::AddGameProgress(ProgressType progressType, std::int64_t count, Done onComplete,
                                     ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("reqProgressType", std::string(NameOf(progressType)));
  parameters.Add("reqCount", count);
  PlayFabCommunicator::ExecuteCloudScript(
      {"addGameProgress", "addGameProgress", "added failed(2): "}, std::move(parameters),
      [=, onComplete = std::move(onComplete)](const JsonObject&) {
        PlayerData::instance().InvokeGameProgressChanged(ProgressType::All);
        PlayerData::instance().AddProgress(progressType, count);
        Run(onComplete);
      },
      std::move(onError));
}

void QuestComponent::RequestDoneGuidance(GuidanceTrigger trigger, Done onSuccess, ErrorAction onFailed) {
  JsonObject parameters;
  parameters.Add("done", std::string(NameOf(trigger)));
  PlayFabCommunicator::ExecuteCloudScript(
      {"doneGuidance", "doneGuidance", ""}, std::move(parameters),
      [trigger, onSuccess = std::move(onSuccess)](const JsonObject&) {
        PlayerData::instance().guidance.UpdateDone(trigger);
        Run(onSuccess);
      },
      std::move(onFailed));
}

void QuestComponent::UpdateUnsealed(const std::vector<std::string>& unsealed, Done onSuccess,
                                    ErrorAction onFailed) {
  JsonObject parameters;
  parameters.Add("unsealed", ToJson(unsealed));
  PlayFabCommunicator::ExecuteCloudScript(
      {"updateUnsealed", "updateUnsealed", ""}, std::move(parameters),
      [onSuccess = std::move(onSuccess)](const JsonObject&) { Run(onSuccess); }, std::move(onFailed));
}

}  // namespace Viza
