#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "rules/quests/attendance.h"

namespace Viza {

class AttendanceRewardIcon;

/// A day in the calendar of daily rewards.
class AttendanceItem : public Component {
 public:
  // `OnRewardReceived` is called after a claim, or if a failed claim showed that the data was outdated.
  // `OnNothingClaimed` is called if the server replied without a reward.
  std::function<void()> OnRewardReceived;
  std::function<void()> OnNothingClaimed;

  /// `day` counts from 1.
  void Setup(const Attendance& attendance, int day);
  AttendancenState GetAttendanceState() const;
  /// Updates the countdown, and shows it if `IsClaimableTomorrow`.
  void UpdateCountdown();
  /// Claims the reward if it is available now, otherwise shows its description.
  void RequestDailyAttendance();

 private:
  /// False until today's reward is claimed.
  bool IsClaimableTomorrow() const;
  void OnRewardSeen();
  void OnClaimFailed();

  Sprite dayBgBlue, dayBgPurple, dayBgYellow, dayBgSelect;
  Ref<Image> dayBg;
  Ref<Label> dayText, remainTimeText;
  Ref<AttendanceRewardIcon> rewardIcon;
  Ref<SceneObject> receivedCoverObject, todayItem, remainTimeObject, backEffect, frontEffect;
  Ref<Animator> receivedObject;  // a stamp, shown after the claim
  Attendance m_attendance;
  int m_day = 0;
  COMPONENT(AttendanceItem, Component, dayBgBlue, dayBgPurple, dayBgYellow, dayBgSelect, dayBg, dayText,
            remainTimeText, rewardIcon, receivedCoverObject, todayItem, remainTimeObject, backEffect,
            frontEffect, receivedObject, RequestDailyAttendance)
};

}  // namespace Viza
