#pragma once
#include "engine/ref.h"

namespace Viza {

/// The game's own notifications on the device: makes their channel and clears old ones at each start.
class PushScheduler : public Referable {
 public:
  PushScheduler();

 private:
  void OnNotificationReceived(int id);
};

}  // namespace Viza
