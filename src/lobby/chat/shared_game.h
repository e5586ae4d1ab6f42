#pragma once

namespace Viza {

struct ShareGameMessage;

/// Joins the room of a clan member's invitation, or shows why that isn't possible.
void JoinSharedGame(const ShareGameMessage& invitation);

}  // namespace Viza
