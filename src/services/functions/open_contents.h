#pragma once
#include "services/accounts/account.h"

namespace Viza {

/// The player has come so far that the lobby opens this for him.
bool HasOpened(const Account& account, SealedContentsTypes type);

}  // namespace Viza
