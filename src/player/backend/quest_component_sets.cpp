// Daily and weekly quests, the reward box for watching advertisements, and the seven-day missions.
#include "player/backend/apply_rewards.h"
#include "player/backend/quest_component.h"
#include "player/backend/record_binding.h"
#include "records/functions/quests.h"

namespace Viza {

using Functions::DailyQuestReply, Functions::WeeklyQuestReply, Functions::LargeAdBoxReply,
    Functions::SevenDaysReply;

static const RecordBinding kDailyQuestBinding{&DailyQuestReply::questDaily, &DailyQuestReply::refreshed,
                                              &PlayerData::quest_daily,
                                              [] { PlayerData::instance().QuestDailyChanged.Raise(); }};
static const RecordBinding kWeeklyQuestBinding{&WeeklyQuestReply::questWeekly, &WeeklyQuestReply::refreshed,
                                               &PlayerData::quest_weekly,
                                               [] { PlayerData::instance().QuestWeeklyChanged.Raise(); }};
static const RecordBinding kLargeAdBoxBinding{&LargeAdBoxReply::questLargeAdBox, &LargeAdBoxReply::refreshed,
                                              &PlayerData::quest_largeAdBox,
                                              [] { PlayerData::instance().QuestLargeAdBoxChanged.Raise(); }};
static const RecordBinding kSevenDaysBinding{&SevenDaysReply::sevenDaysMission, &SevenDaysReply::refreshed,
                                             &PlayerData::sevenDaysMission,
                                             [] { PlayerData::instance().SevenDaysMissionChanged.Raise(); }};

void QuestComponent::CheckQuestDaily(OnCheck onCheck, ErrorAction onError) {
  RequestRecord(Functions::CheckQuestDaily(), kDailyQuestBinding, std::move(onCheck), std::move(onError));
}
void QuestComponent::CheckQuestWeekly(OnCheck onCheck, ErrorAction onError) {
  RequestRecord(Functions::CheckQuestWeekly(), kWeeklyQuestBinding, std::move(onCheck), std::move(onError));
}
void QuestComponent::CheckQuestLargeAdBox(OnCheck onCheck, ErrorAction onError) {
  RequestRecord(Functions::CheckQuestLargeAdBox(), kLargeAdBoxBinding, std::move(onCheck),
                std::move(onError));
}
void QuestComponent::CheckSevenDaysMission(OnCheck onCheck, ErrorAction onError) {
  RequestRecord(Functions::CheckSevenDaysMission(), kSevenDaysBinding, std::move(onCheck),
                std::move(onError));
}

/// Returns an error handler that requests the record again before it calls `onError`. The account's data,
/// which is read after a failure, doesn't include these records.
template <class Function, class Record>
static ErrorAction MakeRecordErrorHandler(const Function& check,
                                          const RecordBinding<typename Function::Reply, Record>& record,
                                          ErrorAction onError) {
  return [=, &record](const std::string& reason) {
    const auto reportError = [=, &record](bool hasRaisedChange) {
      if (!hasRaisedChange) record.raiseChanged();
      onError(reason);
    };
    RequestRecord(check, record, reportError, [reportError] { reportError(true); });
  };
}
static ErrorAction MakeRecordErrorHandler(NewQuestFrequencyType type, ErrorAction onError) {
  return type == NewQuestFrequencyType::Weekly
             ? MakeRecordErrorHandler(Functions::CheckQuestWeekly(), kWeeklyQuestBinding, std::move(onError))
             : MakeRecordErrorHandler(Functions::CheckQuestDaily(), kDailyQuestBinding, std::move(onError));
}

void QuestComponent::RequestQuestDone_New(NewQuestFrequencyType type, int questId, OnReward onComplete,
                                          ErrorAction onError) {
  CallTransaction(
      Functions::QuestDone{type, questId},
      [type, onComplete = std::move(onComplete)](const AddedResult& added) {
        ApplyRewards({added});
        Run(onComplete, added);
        PlayerData::instance().QuestStatusChanged.Raise(type);
      },
      MakeRecordErrorHandler(type, std::move(onError)));
}

void QuestComponent::RequestRefreshQuest(NewQuestFrequencyType type, int questIndex, int questId,
                                         std::function<void(bool)> onSuccess, ErrorAction onError) {
  CallTransaction(
      Functions::RefreshQuest{questIndex, type, questId},
      [type, onSuccess = std::move(onSuccess)](const auto& reply) {
        PlayerData& player = PlayerData::instance();
        const bool isWeekly = type == NewQuestFrequencyType::Weekly;
        (isWeekly ? player.quest_weekly : player.quest_daily) = reply.questObject;
        (isWeekly ? player.QuestWeeklyChanged : player.QuestDailyChanged).Raise();
        player.QuestStatusChanged.Raise(type);
        Run(onSuccess, true);
      },
      MakeRecordErrorHandler(type, std::move(onError)));
}

/// Claims a reward. The server's reply also contains the updated record.
template <class Function, class News, class Record>
static void Claim(const Function& function, std::optional<Record> Function::Reply::* recordInReply,
                  const RecordBinding<News, Record>& record, QuestComponent::OnReward onComplete,
                  ErrorAction onError) {
  CallTransaction(
      function,
      [=, &record, onComplete = std::move(onComplete)](const auto& reply) {
        PlayerData::instance().*record.stored = reply.*recordInReply;
        ApplyRewards({reply});
        Run(onComplete, reply);
        record.raiseChanged();
      },
      std::move(onError));
}

void QuestComponent::CompleteQuestLargeAdBox(OnReward onComplete, ErrorAction onError) {
  Claim(Functions::CompleteQuestLargeAdBox(), &Functions::ClaimLargeAdBoxReply::questLargeAdBox,
        kLargeAdBoxBinding, std::move(onComplete),
        MakeRecordErrorHandler(Functions::CheckQuestLargeAdBox(), kLargeAdBoxBinding, std::move(onError)));
}

void QuestComponent::RequestSevenDaysMissionDone(int missionId, OnReward onComplete, ErrorAction onError) {
  Claim(Functions::SevenDaysMissionDone{missionId}, &Functions::SevenDaysMissionReply::sevenDaysMission,
        kSevenDaysBinding, std::move(onComplete),
        MakeRecordErrorHandler(Functions::CheckSevenDaysMission(), kSevenDaysBinding, std::move(onError)));
}

void QuestComponent::RequestSevenDaysMissionClaimReward(int rewardListItemId, OnReward onComplete,
                                                        ErrorAction onError) {
  Claim(Functions::SevenDaysMissionClaimReward{rewardListItemId},
        &Functions::SevenDaysMissionReply::sevenDaysMission, kSevenDaysBinding, std::move(onComplete),
        MakeRecordErrorHandler(Functions::CheckSevenDaysMission(), kSevenDaysBinding, std::move(onError)));
}

}  // namespace Viza
