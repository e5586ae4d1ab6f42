#include "core/kits/push_scheduler.h"

#include "engine/format.h"
#include "engine/log.h"
#include "online/kits/push_service.h"

namespace Viza {

PushScheduler::PushScheduler() {
  constexpr int kHighImportance = 4;
  PushService& push = PushService::Instance();
  push.notificationReceived.Add(this, &PushScheduler::OnNotificationReceived);
  push.RegisterChannel({"default", "Default Channel", "Generic notifications", kHighImportance});
  push.CancelScheduledNotifications();
  push.CancelShownNotifications();
}

void PushScheduler::OnNotificationReceived(int id) {
  Log(Format("[PushScheduler] received notification : {0}", id));
}

}  // namespace Viza
