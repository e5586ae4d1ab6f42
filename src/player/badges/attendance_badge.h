#pragma once

namespace Viza {

/// Sets the badge at the lobby's menu if today's attendance reward hasn't been claimed yet, or else clears
/// it.
void PublishAttendanceReceivable();

}  // namespace Viza
