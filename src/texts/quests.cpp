#include "texts/quests.h"

namespace Viza {

std::span<const Texts::Producer, 3> Texts::DailyQuestSaying() {
  static constexpr Producer kSayings[] = {dailyQuestSaying1, dailyQuestSaying2, dailyQuestSaying3};
  return kSayings;
}

std::span<const Texts::Producer, 3> Texts::AttendancePopupSaying() {
  static constexpr Producer kSayings[] = {attendancePopupSaying1, attendancePopupSaying2,
                                          attendancePopupSaying3};
  return kSayings;
}

}  // namespace Viza
