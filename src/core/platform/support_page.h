#pragma once
#include "online/platform/support_desk.h"

namespace Viza {

/// Shows a page of the support desk: a popup with the topic as its title and a short answer.
void ShowSupportPage(const SupportDesk::Page& page);

}  // namespace Viza
