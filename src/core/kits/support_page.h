#pragma once
#include "online/kits/support_desk.h"

namespace Viza {

/// Shows a page of the support desk. Here that is a dialog of the current scene with a short answer under the
/// title of what was asked about.
void ShowSupportPage(const SupportDesk::Page& page);

}  // namespace Viza
