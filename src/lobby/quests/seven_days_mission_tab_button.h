#pragma once
#include "widgets/tabs/tab_button.h"

namespace Viza {

class RedBadge;

/// The tab of one day of the seven-day missions. It is locked until the day begins.
class SevenDaysMissionTabButton : public TabButton {
 public:
  void SetLock(bool isLock);
  RedBadge& Badge() const { return *redBadge; }

 private:
  Ref<SceneObject> lockImage;
  Ref<RedBadge> redBadge;
  COMPONENT(SevenDaysMissionTabButton, TabButton, lockImage, redBadge)
};

}  // namespace Viza
