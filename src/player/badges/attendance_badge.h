#pragma once

namespace Viza {

/// Sets the badge at the lobby's menu if today's attendance reward can still be claimed. Otherwise clears it.
void PublishAttendanceReceivable();

}  // namespace Viza
