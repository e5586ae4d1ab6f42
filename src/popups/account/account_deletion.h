#pragma once

namespace Viza {

/// Asks the player for confirmation, then deletes their account permanently. Members must leave their clan
/// first.
void AskToDeleteAccount();

}  // namespace Viza
