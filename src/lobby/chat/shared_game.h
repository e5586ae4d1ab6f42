#pragma once

namespace Viza {

struct ShareGameMessage;

/// Joins the room that a member of the clan has invited to. The player can step back until the battle begins.
void JoinSharedGame(const ShareGameMessage& invitation);

}  // namespace Viza
