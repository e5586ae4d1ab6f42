// The quests that come anew each day and week, the box for advertisements, and a new player's seven days.
#include "player/backend/quest_component.h"
#include "player/backend/reward_replies.h"
#include "player/backend/stored_record.h"

namespace Viza {

static const StoredRecord<PlayerData_QuestDaily> kDaily{
    "refreshed", "questDaily", &PlayerData::quest_daily,
    [] { PlayerData::instance().QuestDailyChanged.Raise(); }};
static const StoredRecord<PlayerData_QuestWeekly> kWeekly{
    "refreshed", "questWeekly", &PlayerData::quest_weekly,
    [] { PlayerData::instance().QuestWeeklyChanged.Raise(); }};
static const StoredRecord<PlayerData_QuestLargeAdBox> kLargeAdBox{
    "refreshed", "questLargeAdBox", &PlayerData::quest_largeAdBox,
    [] { PlayerData::instance().QuestLargeAdBoxChanged.Raise(); }};
static const StoredRecord<PlayerData_SevenDaysMission> kSevenDays{
    "refreshed", "sevenDaysMission", &PlayerData::sevenDaysMission,
    [] { PlayerData::instance().SevenDaysMissionChanged.Raise(); }};

void QuestComponent::CheckQuestDaily(OnCheck onCheck, ErrorAction onError) {
  Check({"checkQuestDaily", "checkQuestDaily", "check failed(2): "}, kDaily, std::move(onCheck),
        std::move(onError));
}
void QuestComponent::CheckQuestWeekly(OnCheck onCheck, ErrorAction onError) {
  Check({"checkQuestWeekly", "checkQuestWeekly", "check failed(2): "}, kWeekly, std::move(onCheck),
        std::move(onError));
}
void QuestComponent::CheckQuestLargeAdBox(OnCheck onCheck, ErrorAction onError) {
  Check({"checkQuestLargeAdBox", "checkQuestLargeAdBox", "check failed(2): "}, kLargeAdBox,
        std::move(onCheck), std::move(onError));
}
void QuestComponent::CheckSevenDaysMission(OnCheck onCheck, ErrorAction onError) {
  Check({"checkSevenDaysMission", "checkSevenDaysMission", "check failed(2): "}, kSevenDays,
        std::move(onCheck), std::move(onError));
}

void QuestComponent::RequestQuestDone_New(NewQuestFrequencyType type, int questId, OnReward onComplete,
                                          ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("questFrequencyType", std::string(NameOf(type)));
  parameters.Add("questId", std::int64_t{questId});
  PlayFabCommunicator::ExecuteCloudScript(
      {"questDone", "questDone", "added failed(2): "}, std::move(parameters),
      [type, onComplete = std::move(onComplete)](const JsonObject& reply) {
        const AddedResult added = PlayFabCommunicator::GetAddedResult(reply);
        AnnounceReward({added});
        Run(onComplete, added);
        PlayerData::instance().QuestStatusChanged.Raise(type);
      },
      std::move(onError));
}

template <class Record>
static void Store(const StoredRecord<Record>& stored, const JsonObject& reply, std::string_view key) {
  PlayerData::instance().*stored.record = RecordIn<Record>(reply, key);
}

void QuestComponent::RequestRefreshQuest(NewQuestFrequencyType type, int questIndex,
                                         std::function<void(bool)> onSuccess, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("questIndex", std::int64_t{questIndex});
  parameters.Add("questFrequencyType", std::string(NameOf(type)));
  PlayFabCommunicator::ExecuteCloudScript(
      {"refreshQuest", "requestRefreshQuest", "check failed(2): "}, std::move(parameters),
      [type, onSuccess = std::move(onSuccess)](const JsonObject& reply) {
        constexpr std::string_view kQuests = "questObject";  // all of the day or week
        const bool isWeekly = type == NewQuestFrequencyType::Weekly;
        isWeekly ? Store(kWeekly, reply, kQuests) : Store(kDaily, reply, kQuests);
        isWeekly ? kWeekly.raise() : kDaily.raise();
        PlayerData::instance().QuestStatusChanged.Raise(type);
        Run(onSuccess, true);
      },
      std::move(onError));
}

/// A claim whose reply brings the record anew. `isAnnounced`: every screen hears of the player's data.
template <class Record>
static void Claim(const ServerFunctionName& function, JsonObject parameters,
                  const StoredRecord<Record>& stored, bool isAnnounced, QuestComponent::OnReward onComplete,
                  ErrorAction onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      function, std::move(parameters),
      [&stored, isAnnounced, onComplete = std::move(onComplete)](const JsonObject& reply) {
        const AddedResult added = PlayFabCommunicator::GetAddedResult(reply);
        Store(stored, reply, stored.key);
        if (isAnnounced) PlayerData::instance().InvokePlayerDataChanged();
        PlayerData::instance().InvokeAsAddedResult({added});
        Run(onComplete, added);
        stored.raise();
      },
      std::move(onError));
}

void QuestComponent::CompleteQuestLargeAdBox(OnReward onComplete, ErrorAction onError) {
  Claim({"completeQuestLargeAdBox", "completeQuestLargeAdBox", "added failed(2): "}, {}, kLargeAdBox, true,
        std::move(onComplete), std::move(onError));
}

void QuestComponent::RequestSevenDaysMissionDone(int missionId, OnReward onComplete, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("missionId", std::int64_t{missionId});
  Claim({"sevenDaysMissionDone", "sevenDaysMissionDone", "added failed(2): "}, std::move(parameters),
        kSevenDays, false, std::move(onComplete), std::move(onError));
}

void QuestComponent::RequestSevenDaysMissionClaimReward(int rewardListItemId, OnReward onComplete,
                                                        ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("rewardListItemId", std::int64_t{rewardListItemId});
  Claim({"sevenDaysMissionClaimReward", "sevenDaysMissionClaimReward", "added failed(2): "},
        std::move(parameters), kSevenDays, true, std::move(onComplete), std::move(onError));
}

}  // namespace Viza
