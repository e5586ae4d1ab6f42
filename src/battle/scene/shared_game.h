#pragma once

namespace Viza {

class Battle;
class Player;

/// Tells the clan how a game has ended that began with an invitation in its chat.
void ShareResult(const Battle& battle, const Player& winner);

}  // namespace Viza
