#pragma once

namespace Viza {

/// Asks the player for confirmation, then deletes their account permanently. Members of a clan must leave it
/// first.
void AskToDeleteAccount();

}  // namespace Viza
