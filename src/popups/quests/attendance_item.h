#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "rules/quests/attendance.h"

namespace Viza {

class AttendanceRewardIcon;

/// A day's leaf in the calendar of daily rewards.
class AttendanceItem : public Component {
 public:
  std::function<void()> OnRewardReceived;  // or the player's record was read anew
  std::function<void()> OnTakenBefore;

  /// `day` counts from 1.
  void Setup(const Attendance& attendance, int day);
  AttendancenState GetAttendanceState() const;
  /// How long until this leaf can be taken, when it is tomorrow's.
  void ShowRemainTime();
  /// Takes today's reward; of any other day it tells what the reward is.
  void RequestDailyAttendance();

 private:
  bool IsTomorrow() const;  // and today's is taken
  void OnReceived();
  void OnRefused();

  Sprite dayBgBlue, dayBgPurple, dayBgYellow, dayBgSelect;
  Ref<Image> dayBg;
  Ref<Label> dayText, remainTimeText;
  Ref<AttendanceRewardIcon> rewardIcon;
  Ref<SceneObject> receivedCoverObject, todayItem, remainTimeObject, backEffect, frontEffect;
  Ref<Animator> receivedObject;  // the stamp
  Attendance m_attendance;
  int m_currentDay = 0;
  COMPONENT(AttendanceItem, Component, dayBgBlue, dayBgPurple, dayBgYellow, dayBgSelect, dayBg, dayText,
            remainTimeText, rewardIcon, receivedCoverObject, todayItem, remainTimeObject, backEffect,
            frontEffect, receivedObject, RequestDailyAttendance)
};

}  // namespace Viza
