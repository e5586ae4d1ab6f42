#pragma once

namespace Viza {

/// Shows a badge at the lobby's menu until today's attendance reward has been claimed.
void PublishAttendanceReceivable();

}  // namespace Viza
