#pragma once

namespace Viza {

/// Today's reward of the calendar shows at the lobby's menu until it is taken.
void PublishAttendanceReceivable();

}  // namespace Viza
