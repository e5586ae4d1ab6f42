#pragma once

namespace Viza {

/// Asks whether the player's account shall go for good, and deletes it. Members leave their clan first.
void AskToDeleteAccount();

}  // namespace Viza
