#include "lobby/quests/seven_days_mission_tab_button.h"

#include "widgets/badges/red_badge.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(SevenDaysMissionTabButton);

void SevenDaysMissionTabButton::SetLock(bool isLock) {
  disabled = isLock;
  lockImage->SetActive(isLock);
}

}  // namespace Viza
