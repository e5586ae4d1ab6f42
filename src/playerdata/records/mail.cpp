/*
 * Counts a mail as expired when under one second is left.
 */
#include "core/text/time_helper.h"
#include "playerdata/records/inbox.h"

namespace Viza {

bool Mail::expired() const { return TimeHelper::LeftTicks(expiredAt) < std::chrono::seconds(1); }

}  // namespace Viza
