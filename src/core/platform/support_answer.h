#pragma once
#include "online/platform/support_desk.h"

namespace Viza {

/// Opens a popup with a short answer about the topic of a support page.
void ShowSupportAnswer(const SupportDesk::Page& page);

}  // namespace Viza
