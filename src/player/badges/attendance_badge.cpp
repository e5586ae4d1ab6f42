#include "player/badges/attendance_badge.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "player/player_data.h"
#include "records/quests/attendance_helper.h"
#include "rules/time_helper.h"

namespace Viza {

void UpdateAttendanceBadge() {
  const bool isClaimed = AttendanceHelper::IsPlayerAttendancedToday(PlayerData::instance().attendance,
                                                                    TimeHelper::NowTimestamp());
  AppService::UINotification().Publish(NotificationType::AttendanceReceivable, 0, isClaimed ? 0 : 1);
}

}  // namespace Viza
