#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "player/backend/callbacks.h"
#include "rules/player_types.h"
#include "rules/quests/quest_types.h"

namespace Viza {

struct AddedResult;
enum class GuidanceTrigger;

/// Calls the server functions for quests, missions, achievements, daily attendance and the player's progress.
/// Callbacks may be empty.
namespace QuestComponent {

using OnReward = std::function<void(const AddedResult&)>;
// `hasChanged` is whether the requested record has changed since the game last received it.
using OnCheck = std::function<void(bool hasChanged)>;
using Done = std::function<void()>;

// ---- Main quests, achievements and attendance

void RequestMainQuestDone(int questId, OnReward onComplete, ErrorAction onError = {});
void RequestAchievementDone(AchievementType achievementType, int currentStep, OnReward onComplete,
                            ErrorAction onError = {});
void RequestDailyAttendance(int attendanceId, int dayIdx, OnReward onComplete, ErrorAction onError = {});

// ---- Daily and weekly quests, the reward box for advertisements, and the seven-day missions

void CheckQuestDaily(OnCheck onCheck = {}, ErrorAction onError = {});
void CheckQuestWeekly(OnCheck onCheck = {}, ErrorAction onError = {});
void RequestQuestDone_New(NewQuestFrequencyType type, int questId, OnReward onComplete,
                          ErrorAction onError = {});
/// Requests another quest in place of the quest `questId`. Call this after the player has watched an
/// advertisement for the exchange.
void RequestRefreshQuest(NewQuestFrequencyType type, int questIndex, int questId,
                         std::function<void(bool)> onSuccess, ErrorAction onError = {});

void CheckQuestLargeAdBox(OnCheck onCheck = {}, ErrorAction onError = {});
void CompleteQuestLargeAdBox(OnReward onComplete, ErrorAction onError = {});

void CheckSevenDaysMission(OnCheck onCheck = {}, ErrorAction onError = {});
void RequestSevenDaysMissionDone(int missionId, OnReward onComplete, ErrorAction onError = {});
void RequestSevenDaysMissionClaimReward(int rewardListItemId, OnReward onComplete, ErrorAction onError = {});

// ---- The player's progress, and the guides, offers and new features that they have seen

void AddGameProgress(ProgressType progressType, std::int64_t count, Done onComplete = {},
                     ErrorAction onError = {});
void RequestDoneGuidance(GuidanceTrigger trigger, Done onSuccess = {}, ErrorAction onFailed = {});
/// Records that the package was offered, so that it isn't offered automatically again.
void MarkPackageOffered(OfferedPackage offer);
void UpdateUnsealed(const std::vector<std::string>& unsealed, Done onSuccess = {}, ErrorAction onFailed = {});

}  // namespace QuestComponent
}  // namespace Viza
