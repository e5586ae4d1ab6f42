#pragma once

namespace Viza {

/// Publishes whether today's attendance reward can still be claimed, for the badges of the lobby's menu.
void UpdateAttendanceBadge();

}  // namespace Viza
