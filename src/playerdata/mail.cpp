/*
 * Treats a mail as expired once less than a second remains.
 */
#include "core/time_helper.h"
#include "playerdata/inbox.h"

namespace Viza {

bool Mail::expired() const { return TimeHelper::LeftTicks(expiredAt) < std::chrono::seconds(1); }

}  // namespace Viza
