#include "popups/quests/attendance_item.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "engine/log.h"
#include "player/backend/quest_component.h"
#include "player/player_data.h"
#include "popups/quests/attendance_reward_icon.h"
#include "popups/rewards/reward_queue.h"
#include "records/quests/attendance_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/failures.h"
#include "texts/quests.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(AttendanceItem);

void AttendanceItem::Setup(const Attendance& attendance, int day) {
  m_attendance = attendance;
  m_day = day;
  const int rewardId = attendance.rewardIds[static_cast<std::size_t>(day - 1)];
  const AttendancenState state = GetAttendanceState();
  const AttendanceItemTier tier =
      AttendanceHelper::GetAttendanceItemTier(rewardId, TitleData::instance().shop());
  const bool isReceived = state == AttendancenState::Received;
  const bool isClaimable = state == AttendancenState::ReceiveAvailable;
  const bool isLegendary = tier == AttendanceItemTier::Legendary;
  dayText->text = isClaimable ? Format("{0} {1}", day, Texts::attendanceToday()) : ToText(day);
  dayBg->sprite = isClaimable                                         ? dayBgSelect
                  : isLegendary || tier == AttendanceItemTier::Yellow ? dayBgYellow
                  : tier == AttendanceItemTier::Purple                ? dayBgPurple
                                                                      : dayBgBlue;
  const bool isBottomCovered = isClaimable || IsClaimableTomorrow();
  rewardIcon->BindIcon(rewardId, isBottomCovered);
  const RewardItem* reward = TitleData::instance().shop().Find(rewardId);
  rewardIcon->SetLargeTowerShown(isLegendary && !isReceived && !isBottomCovered && reward &&
                                 reward->type == RewardType::Viza);
  todayItem->SetActive(isClaimable);
  receivedObject->Object().SetActive(isReceived);
  receivedCoverObject->SetActive(isReceived);
  backEffect->SetActive(isLegendary && !isReceived);
  frontEffect->SetActive(isLegendary && !isReceived);
  UpdateCountdown();
}

AttendancenState AttendanceItem::GetAttendanceState() const {
  return AttendanceHelper::GetAttendancenState(m_attendance, m_day, PlayerData::instance().attendance,
                                               TimeHelper::NowTimestamp());
}

bool AttendanceItem::IsClaimableTomorrow() const {
  return GetAttendanceState() == AttendancenState::NextReceiveDay &&
         AttendanceHelper::IsPlayerAttendancedToday(PlayerData::instance().attendance,
                                                    TimeHelper::NowTimestamp());
}

void AttendanceItem::UpdateCountdown() {
  remainTimeObject->SetActive(IsClaimableTomorrow());
  if (!IsClaimableTomorrow()) return;
  const int next = PlayerData::instance().attendance.nextRefreshTimestamp;
  remainTimeText->text = TimeHelper::ToString(TimeHelper::LeftTicks(next));
}

// ---- Today's reward

void AttendanceItem::RequestDailyAttendance() {
  if (GetAttendanceState() != AttendancenState::ReceiveAvailable) return rewardIcon->ShowInfo();
  const auto hideSpinner = ShowSpinner();
  const Ref<AttendanceItem> self = this;
  QuestComponent::RequestDailyAttendance(
      m_attendance.id, m_day - 1,
      [=, from = rewardIcon->Object().WorldPosition()](const AddedResult& added) {
        hideSpinner();
        if (added != AddedResult())
          QueueRewards({added}, from, [self] {
            if (self) self->OnRewardSeen();
          });
        else if (self && self->OnNothingClaimed)
          self->OnNothingClaimed();
      },
      [=](const std::string& error) {
        LogWarning("#ERROR " + error);
        hideSpinner();
        if (self) self->OnClaimFailed();
      });
  AppService::Tracking().Event(Format("act_attendance_request_{0}", m_day));
}

void AttendanceItem::OnClaimFailed() {
  if (GetAttendanceState() == AttendancenState::ReceiveAvailable)
    return ToastMessage::instance()->ShowMessageWithSound(Texts::notYetTryLater());
  if (OnRewardReceived) OnRewardReceived();
}

/// Updates the calendar and stamps this day. Called when the player has seen the reward.
void AttendanceItem::OnRewardSeen() {
  if (OnRewardReceived) OnRewardReceived();
  receivedObject->Play("Stamp");
  PlaySound("ChestUnboxLand");
}

}  // namespace Viza
