#pragma once
#include "services/accounts/account.h"

namespace Viza {

/// Whether the player has played enough for the lobby to open this feature. A feature that has been shown to
/// them stays open, even if it requires more games now.
bool HasUnlocked(const Account& account, SealedContentsTypes type);

}  // namespace Viza
