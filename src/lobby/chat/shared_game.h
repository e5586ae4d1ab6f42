#pragma once

namespace Viza {

struct ShareGameMessage;

/// Joins the room of a clan member's invitation. The player can cancel until the battle begins.
void JoinSharedGame(const ShareGameMessage& invitation);

}  // namespace Viza
