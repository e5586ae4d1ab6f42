// Daily and weekly quests, the reward box for watching advertisements, and the seven-day missions.
#include "player/backend/quest_component.h"
#include "player/backend/record_binding.h"
#include "player/backend/reward_replies.h"
#include "records/functions/quests.h"

namespace Viza {

using Functions::DailyQuestReply, Functions::WeeklyQuestReply, Functions::LargeAdBoxReply,
    Functions::SevenDaysReply;

static const RecordBinding kDaily{&DailyQuestReply::questDaily, &DailyQuestReply::refreshed,
                                  &PlayerData::quest_daily,
                                  [] { PlayerData::instance().QuestDailyChanged.Raise(); }};
static const RecordBinding kWeekly{&WeeklyQuestReply::questWeekly, &WeeklyQuestReply::refreshed,
                                   &PlayerData::quest_weekly,
                                   [] { PlayerData::instance().QuestWeeklyChanged.Raise(); }};
static const RecordBinding kLargeAdBox{&LargeAdBoxReply::questLargeAdBox, &LargeAdBoxReply::refreshed,
                                       &PlayerData::quest_largeAdBox,
                                       [] { PlayerData::instance().QuestLargeAdBoxChanged.Raise(); }};
static const RecordBinding kSevenDays{&SevenDaysReply::sevenDaysMission, &SevenDaysReply::refreshed,
                                      &PlayerData::sevenDaysMission,
                                      [] { PlayerData::instance().SevenDaysMissionChanged.Raise(); }};

void QuestComponent::CheckQuestDaily(OnCheck onCheck, ErrorAction onError) {
  Check(Functions::CheckQuestDaily(), kDaily, std::move(onCheck), std::move(onError));
}
void QuestComponent::CheckQuestWeekly(OnCheck onCheck, ErrorAction onError) {
  Check(Functions::CheckQuestWeekly(), kWeekly, std::move(onCheck), std::move(onError));
}
void QuestComponent::CheckQuestLargeAdBox(OnCheck onCheck, ErrorAction onError) {
  Check(Functions::CheckQuestLargeAdBox(), kLargeAdBox, std::move(onCheck), std::move(onError));
}
void QuestComponent::CheckSevenDaysMission(OnCheck onCheck, ErrorAction onError) {
  Check(Functions::CheckSevenDaysMission(), kSevenDays, std::move(onCheck), std::move(onError));
}

/// Returns an error handler that requests the record again before it calls `onError`. The account's data,
/// which is read after a failure, doesn't include these records.
template <class Function, class Record>
static ErrorAction AskAnew(const Function& check,
                           const RecordBinding<typename Function::Reply, Record>& record,
                           ErrorAction onError) {
  return [=, &record](const std::string& reason) {
    const auto tell = [=, &record](bool isShown) {
      if (!isShown) record.raise();
      onError(reason);
    };
    Check(check, record, tell, [tell] { tell(true); });
  };
}
static ErrorAction AskAnew(NewQuestFrequencyType type, ErrorAction onError) {
  return type == NewQuestFrequencyType::Weekly
             ? AskAnew(Functions::CheckQuestWeekly(), kWeekly, std::move(onError))
             : AskAnew(Functions::CheckQuestDaily(), kDaily, std::move(onError));
}

void QuestComponent::RequestQuestDone_New(NewQuestFrequencyType type, int questId, OnReward onComplete,
                                          ErrorAction onError) {
  Trade(
      Functions::QuestDone{type, questId},
      [type, onComplete = std::move(onComplete)](const AddedResult& added) {
        TakeRewards({added});
        Run(onComplete, added);
        PlayerData::instance().QuestStatusChanged.Raise(type);
      },
      AskAnew(type, std::move(onError)));
}

void QuestComponent::RequestRefreshQuest(NewQuestFrequencyType type, int questIndex, int questId,
                                         std::function<void(bool)> onSuccess, ErrorAction onError) {
  Trade(
      Functions::RefreshQuest{questIndex, type, questId},
      [type, onSuccess = std::move(onSuccess)](const auto& reply) {
        PlayerData& player = PlayerData::instance();
        const bool isWeekly = type == NewQuestFrequencyType::Weekly;
        (isWeekly ? player.quest_weekly : player.quest_daily) = reply.questObject;
        (isWeekly ? player.QuestWeeklyChanged : player.QuestDailyChanged).Raise();
        player.QuestStatusChanged.Raise(type);
        Run(onSuccess, true);
      },
      AskAnew(type, std::move(onError)));
}

/// Claims a reward. The server's reply also contains the updated record.
template <class Function, class News, class Record>
static void Claim(const Function& function, std::optional<Record> Function::Reply::*news,
                  const RecordBinding<News, Record>& record, QuestComponent::OnReward onComplete,
                  ErrorAction onError) {
  Trade(
      function,
      [=, &record, onComplete = std::move(onComplete)](const auto& reply) {
        PlayerData::instance().*record.held = reply.*news;
        TakeRewards({reply});
        Run(onComplete, reply);
        record.raise();
      },
      std::move(onError));
}

void QuestComponent::CompleteQuestLargeAdBox(OnReward onComplete, ErrorAction onError) {
  Claim(Functions::CompleteQuestLargeAdBox(), &Functions::ClaimLargeAdBoxReply::questLargeAdBox, kLargeAdBox,
        std::move(onComplete), AskAnew(Functions::CheckQuestLargeAdBox(), kLargeAdBox, std::move(onError)));
}

void QuestComponent::RequestSevenDaysMissionDone(int missionId, OnReward onComplete, ErrorAction onError) {
  Claim(Functions::SevenDaysMissionDone{missionId}, &Functions::SevenDaysMissionReply::sevenDaysMission,
        kSevenDays, std::move(onComplete),
        AskAnew(Functions::CheckSevenDaysMission(), kSevenDays, std::move(onError)));
}

void QuestComponent::RequestSevenDaysMissionClaimReward(int rewardListItemId, OnReward onComplete,
                                                        ErrorAction onError) {
  Claim(Functions::SevenDaysMissionClaimReward{rewardListItemId},
        &Functions::SevenDaysMissionReply::sevenDaysMission, kSevenDays, std::move(onComplete),
        AskAnew(Functions::CheckSevenDaysMission(), kSevenDays, std::move(onError)));
}

}  // namespace Viza
