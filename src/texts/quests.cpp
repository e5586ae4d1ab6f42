/*
 * Provides two fixed sets of three sayings as getters, so the text is fetched when a caller
 * invokes one. The arrays are static, which keeps the returned spans valid.
 */
#include "texts/quests.h"

namespace Viza {

std::span<const Texts::TextGetter, 3> Texts::DailyQuestSaying() {
  static constexpr TextGetter kSayings[] = {dailyQuestSaying1, dailyQuestSaying2, dailyQuestSaying3};
  return kSayings;
}

std::span<const Texts::TextGetter, 3> Texts::AttendancePopupSaying() {
  static constexpr TextGetter kSayings[] = {attendancePopupSaying1, attendancePopupSaying2,
                                            attendancePopupSaying3};
  return kSayings;
}

}  // namespace Viza
