#include "player/backend/quest_component.h"

#include "player/backend/apply_rewards.h"
#include "player/backend/call_server_function.h"
#include "player/player_data.h"
#include "records/functions/progress.h"
#include "records/functions/quests.h"
#include "rules/quests/quest_kinds.h"

namespace Viza {

void QuestComponent::RequestMainQuestDone(int questId, OnReward onComplete, ErrorAction onError) {
  CallTransaction(
      Functions::CompleteQuest{questId},
      [onComplete = std::move(onComplete)](const AddedResult& added) {
        ApplyRewards({added});
        Run(onComplete, added);
        PlayerData::instance().InvokeGameProgressChanged(ProgressType::All);
      },
      std::move(onError));
}

void QuestComponent::RequestAchievementDone(AchievementType achievementType, int currentStep,
                                            OnReward onComplete, ErrorAction onError) {
  CallTransaction(
      Functions::CompleteAchievement{achievementType, currentStep},
      [onComplete = std::move(onComplete)](const AddedResult& added) {
        ApplyRewards({added});
        Run(onComplete, added);
      },
      std::move(onError));
}

void QuestComponent::RequestDailyAttendance(int attendanceId, int dayIdx, OnReward onComplete,
                                            ErrorAction onError) {
  CallTransaction(
      Functions::RequestAttendance{attendanceId, dayIdx},
      [onComplete = std::move(onComplete)](const auto& reply) {
        PlayerData& player = PlayerData::instance();
        player.attendance = {.attendanceId = reply.newAttendanceId,
                             .prevAttendanceId = reply.newPrevAttendanceId,
                             .dayIndex = reply.newIndex,
                             .nextRefreshTimestamp = reply.newTimestamp};
        const AddedResult& added = reply;
        // The reply contains no reward if the client's calendar was outdated, for example because the reward
        // was already claimed.
        if (added == AddedResult()) AccountReader::instance()->Reload();
        ApplyRewards({added});
        player.AttendanceChanged.Raise();
        Run(onComplete, reply);
      },
      std::move(onError));
}

void QuestComponent::AddGameProgress(ProgressType progressType, std::int64_t count, Done onComplete,
                                     ErrorAction onError) {
  Call(
      Functions::AddGameProgress{progressType, count},
      [=, onComplete = std::move(onComplete)](const auto&) {
        PlayerData::instance().InvokeGameProgressChanged(ProgressType::All);
        PlayerData::instance().AddProgress(progressType, count);
        Run(onComplete);
      },
      std::move(onError));
}

void QuestComponent::RequestDoneGuidance(GuidanceTrigger trigger, Done onSuccess, ErrorAction onFailed) {
  Call(
      Functions::DoneGuidance{trigger},
      [trigger, onSuccess = std::move(onSuccess)](const auto&) {
        PlayerData::instance().guidance.UpdateDone(trigger);
        Run(onSuccess);
      },
      std::move(onFailed));
}

void QuestComponent::MarkPackageOffered(OfferedPackage offer) {
  PlayerData::instance().guidance.AddOffered(offer);
  Call(Functions::DoneOffer{offer}, [](const auto&) {}, {});
}

void QuestComponent::UpdateUnsealed(const std::vector<std::string>& unsealed, Done onSuccess,
                                    ErrorAction onFailed) {
  Functions::UpdateUnsealed update;
  for (const std::string& name : unsealed)
    if (const auto type = ValueOf<SealedContentsTypes>(name)) update.unsealed.push_back(*type);
  Call(update, [onSuccess = std::move(onSuccess)](const auto&) { Run(onSuccess); }, std::move(onFailed));
}

}  // namespace Viza
