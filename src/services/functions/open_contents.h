#pragma once
#include "services/accounts/account.h"

namespace Viza {

/// The player has come so far that the lobby opens this for him. What he was shown stays open, though others
/// may have to play longer for it since.
bool HasOpened(const Account& account, SealedContentsTypes type);

}  // namespace Viza
