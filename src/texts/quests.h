#pragma once
#include <span>
#include <string_view>

#include "texts/text_getter.h"

/// Texts of quests, achievements and attendance.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/quests.inc"
#undef KEY

// Other names for some of the texts above.
inline std::string_view questRefreshAdPopup_Title() { return QuestRefreshAdPopup_Title(); }
inline std::string_view questRefreshAdPopup_Desc() { return QuestRefreshAdPopup_Desc(); }
inline std::string_view questRefreshAtTime() { return QuestRefreshAtTime(); }
inline std::string_view questYellowComplete() { return QuestYellowComplete(); }

std::span<const TextGetter, 3> DailyQuestSaying();
std::span<const TextGetter, 3> AttendancePopupSaying();

}  // namespace Viza::Texts
